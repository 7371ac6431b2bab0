#include "Levels/4-StormOnLoan/Level_19_MG.h"

#include "Players/InfoPlayer.h"

#include <algorithm>
#include <numeric>
#include <ranges>

using kvt::None;
using kvtmath::Vec3;

namespace {

const SceneClass<CLevel_19_MG> Joins{L"Back_19_MG.xml"};

constexpr auto InWorkKey = L"B19_MG_in_work";
constexpr const wchar_t* Colours[PowderBalance::Cups] = {L"Blue", L"Green", L"Sinij", L"Red", L"Yellow"};
constexpr int Pans[] = {PowderBalance::Left, PowderBalance::Right};

constexpr float HighlightScale = 1.3f;
constexpr Vec3 JarAtCup{-97, 0, 56};

// From the place of a pan. Three loads stand side by side on it, and further ones on top of these, so that all dots can
// be counted.
constexpr Vec3 ColumnFeet[] = {{0, 0, -16}, {-78, 0, -14}, {78, 0, -14}};
constexpr float LoadHeights[PowderBalance::Loads] = {46, 46, 46, 46, 46, 56, 84};

// Each cup is saved under the name of its mesh.
constexpr auto SavedScene = L"Back_19_MG.xml";
constexpr int SavedFull = 0, SavedEmpty = 1;

std::wstring GetSavedName(int cup)
{
    return kvt::Format(L"T_Piala%i_stol", PowderBalance::Numbers[size_t(cup)]);
}

void SaveCup(int cup, int state)
{
    TempPlayer.SetBackInt(SavedScene, GetSavedName(cup), {}, state);
}

bool IsSavedFull(int cup)
{
    int state = SavedEmpty;
    TempPlayer.GetBackInt(SavedScene, GetSavedName(cup), {}, state);
    return state == SavedFull;
}

}

CLevel_19_MG::CLevel_19_MG()
    : CLevelPuzzle({{L"A_EffectSvecha", Anchor::Before}}, {.Id = L"B19_MG",
                                                           .Active = InWorkKey,
                                                           .ResetSound = L"B19MG_Reset",
                                                           .SkipSound = L"B19MG_Skip",
                                                           .WinLists = {L"B19_MG_complete"},
                                                           .WinsAfterSkip = true,
                                                           .SkipName = L"B19_MG_skip"})
{}

void CLevel_19_MG::Event(Str name)
{
    InWork |= kvt::EqualNoCase(name, L"B19_MG_start");
    for (const auto& [event, pauses] : {std::pair{L"B19_MG_pause_ON", true}, {L"B19_MG_pause_OFF", false}})
    {
        Paused = kvt::EqualNoCase(name, event) ? pauses : Paused;
    }
}

void CLevel_19_MG::Start()
{
    BuildPieces();
    LetGo();
    PourCup = SentJar = None;
    Lean = 0;
    Paused = false;
    InWork = IsOpen(InWorkKey);
}

void CLevel_19_MG::BuildPieces()
{
    Rules = {};
    Scale = CBalanceBeam(*this);
    Halo = {Model(*this, L"S_Halo")};
    for (int cup = 0; cup < PowderBalance::Cups; cup++)
    {
        Pieces[cup] = CBalancePiece::MakeCup(*this, PowderBalance::Numbers[cup], Colours[cup]);
        Pieces[FirstJar + cup] = CBalancePiece::MakeJar(*this, Colours[cup]);
        if (IsSavedFull(cup))
        {
            Rules.Fill(cup);
            Pieces[cup].Powder.Finish();
        }
    }
    for (int weight = PowderBalance::Cups; weight < PowderBalance::Loads; weight++)
    {
        Pieces[weight] = CBalancePiece::MakeWeight(*this, PowderBalance::Numbers[weight]);
    }
    DrawOrder.resize(PieceCount);
    std::iota(DrawOrder.begin(), DrawOrder.end(), 0);
    std::ranges::rotate(DrawOrder, DrawOrder.begin() + FirstJar);
}

void CLevel_19_MG::Reset()
{
    SendAllHome();
    Rules = {};
    for (int cup = 0; cup < PowderBalance::Cups; cup++)
    {
        SaveCup(cup, SavedEmpty);
        Pieces[cup].Powder.Clear();
    }
}

void CLevel_19_MG::Skip()
{
    SendAllHome();
    for (int cup = 0; cup < PowderBalance::Cups; cup++)
    {
        Rules.Fill(cup);
        SaveCup(cup, SavedFull);
        Pieces[cup].Powder.Finish();
    }
}

void CLevel_19_MG::SendAllHome()
{
    LetGo();
    PourCup = SentJar = None;
    Rules.EmptyPans();
    std::ranges::for_each(Pieces, &CBalancePiece::FlyHome);
}

// ---- A frame

// She may take the next piece while others fly. Only a pour is waited for, and their way home when all cups are full.
bool CLevel_19_MG::Move(float dt)
{
    for (CBalancePiece& piece : Pieces)
    {
        piece.Move(dt);
    }
    if (SentJar != None && !Pieces[SentJar].IsFlying())
    {
        StartPour(std::exchange(SentJar, None) - FirstJar);
    }
    else if (PourCup != None && Pieces[PourCup].Powder.IsOver())
    {
        EndPour();
    }
    return SentJar != None || PourCup != None ||
           (Rules.AreAllFilled() && std::ranges::any_of(Pieces, &CBalancePiece::IsFlying));
}

void CLevel_19_MG::Step(float /*dt*/, const Pointer& pointer)
{
    const Pointer free = Paused ? Pointer() : pointer;
    Held == None ? Reach(free) : UpdateHeld(free);
}

void CLevel_19_MG::StepAlways(float dt)
{
    Lean = HaveLoadsLanded() ? Rules.GetLean() : Lean;
    Scale.Update(dt, Lean);
    for (const int pan : Pans)
    {
        for (const int load : Rules.GetLoads(pan))
        {
            Pieces[load].Sway(GetSeat(load, pan));
        }
    }
    for (int piece = 0; piece < PieceCount; piece++)
    {
        Pieces[piece].StepGlow(dt, piece == Held ? Highlighted : piece == GetFreeJar());
    }
}

void CLevel_19_MG::Reach(const Pointer& pointer)
{
    const int piece = FindTouched(pointer);
    if (piece == None && pointer.Pressed && IsOverCorkedJar(pointer))
    {
        RunAction(L"a_corked_B19MG");
    }
    if (piece == None || !pointer.OfferPress(L"cur_vzat"))
    {
        return;
    }
    Held = piece;
    Rules.Take(piece);
    Pieces[piece].Arrive(); // she has reached for its home
    Hand.Take(Pieces[piece].GetPlace(), pointer);
    Pieces[piece].PlayPickSound();
    std::erase(DrawOrder, piece);
    DrawOrder.push_back(piece);
}

int CLevel_19_MG::FindTouched(const Pointer& pointer) const
{
    for (int piece = 0; piece < PieceCount; piece++)
    {
        const bool isFree = piece < FirstJar ? !Rules.IsOnPan(piece) : piece == GetFreeJar();
        if (isFree && Pieces[piece].IsUnder(pointer))
        {
            return piece;
        }
    }
    for (const int pan : Pans)
    {
        for (const int load : Rules.GetLoads(pan) | std::views::reverse) // the last stands in front
        {
            if (IsOnPan(load) && Pieces[load].IsTouchedOnPan(pointer))
            {
                return load;
            }
        }
    }
    return None;
}

// It still has its powder, and the pans do not call for it.
bool CLevel_19_MG::IsOverCorkedJar(const Pointer& pointer) const
{
    for (int jar = FirstJar; jar < PieceCount; jar++)
    {
        if (Rules.IsEmptyCup(jar - FirstJar) && Pieces[jar].IsUnder(pointer))
        {
            return true;
        }
    }
    return false;
}

void CLevel_19_MG::UpdateHeld(const Pointer& pointer)
{
    const int piece = Held;
    const CarryEvent event = Hand.Step(pointer);
    if (piece >= FirstJar && event == CarryEvent::Clicked) // it has only one cup to go to
    {
        return SendToCup(piece);
    }
    Highlighted = Hand.Hangs() && pointer.Finger;
    Pieces[piece].Put(Highlighted ? Hand.Home() : Hand.Place());
    if (event == CarryEvent::Drop)
    {
        LetGo();
        Drop(piece);
    }
}

void CLevel_19_MG::Drop(int piece)
{
    const auto isOver = [&](int pan) { return Hit(*this, Scale.GetPan(pan).HitMesh, Pieces[piece].GetPlace()); };
    if (piece >= FirstJar)
    {
        if (const auto pour = Rules.FindPour(); pour && isOver(pour->Pan))
        {
            return SendToCup(piece);
        }
    }
    else if (const int* pan = std::ranges::find_if(Pans, isOver); pan != std::end(Pans))
    {
        if (Rules.Place(piece, *pan))
        {
            return PutOnPan(piece, *pan);
        }
        RunAction(L"a_second_cup_B19MG");
    }
    Pieces[piece].FlyHome();
}

// Where fewest stand.
void CLevel_19_MG::PutOnPan(int load, int pan)
{
    std::array<int, std::size(ColumnFeet)> counts{};
    for (const int other : Rules.GetLoads(pan))
    {
        counts[Columns[other]] += other != load;
    }
    Columns[load] = size_t(std::ranges::min_element(counts) - counts.begin());
    Pieces[load].FlyToPan(GetSeat(load, pan));
}

// On top of those that came before it.
Vec3 CLevel_19_MG::GetSeat(int load, int pan) const
{
    Vec3 seat = Scale.GetPan(pan).Place + ColumnFeet[Columns[load]];
    for (const int other : Rules.GetLoads(pan))
    {
        if (other == load)
        {
            break;
        }
        seat.z += Columns[other] == Columns[load] ? LoadHeights[other] : 0;
    }
    return seat;
}

void CLevel_19_MG::SendToCup(int jar)
{
    LetGo();
    SentJar = jar;
    Pieces[jar].FlyToPan(Pieces[jar - FirstJar].GetPlace() + JarAtCup);
}

// The show has a jar of its own. The piece is not drawn meanwhile, and goes on from where that one ends.
void CLevel_19_MG::StartPour(int cup)
{
    PourCup = cup;
    Pieces[cup].Powder.Start();
    PlaySound(L"B19MG_Zasypaem_poroshok");
}

void CLevel_19_MG::EndPour()
{
    const int cup = std::exchange(PourCup, None);
    Rules.Fill(cup);
    SaveCup(cup, SavedFull);
    Pieces[FirstJar + cup].FlyHome();
    if (Rules.AreAllFilled())
    {
        SendAllHome();
    }
}

void CLevel_19_MG::LetGo()
{
    Hand.Reset();
    Held = None;
    Highlighted = false;
}

int CLevel_19_MG::GetFreeJar() const
{
    const auto pour = Rules.FindPour();
    return pour && PourCup == None && HaveLoadsLanded() ? FirstJar + pour->Cup : None;
}

bool CLevel_19_MG::IsOnPan(int piece) const
{
    return !Pieces[piece].IsFlying() && Rules.IsOnPan(piece);
}

bool CLevel_19_MG::HaveLoadsLanded() const
{
    return std::ranges::all_of(Pans, [this](int pan) {
        return std::ranges::none_of(Rules.GetLoads(pan), [this](int load) { return Pieces[load].IsFlying(); });
    });
}

// ---- Its picture. Once it is solved the script shows the pans, and they only swing.

// Jars at home stand behind the pans; all else that lies on no pan is in front of them.
void CLevel_19_MG::DrawPieces(const Anchor&)
{
    if (!IsActive())
    {
        return;
    }
    RenderHalo();
    const auto isBehind = [this](int piece) { return piece >= FirstJar && piece != Held && !Pieces[piece].IsFlying(); };
    for (const int piece : DrawOrder)
    {
        if (isBehind(piece) && piece - FirstJar != PourCup)
        {
            RenderPiece(piece);
        }
    }
    for (const int pan : Pans)
    {
        Scale.GetPan(pan).Dish.Render();
        for (const int load : Rules.GetLoads(pan))
        {
            if (IsOnPan(load))
            {
                RenderPiece(load);
            }
        }
        Scale.GetPan(pan).Lip.Render();
    }
    for (const int piece : DrawOrder)
    {
        if (!isBehind(piece) && !IsOnPan(piece))
        {
            RenderPiece(piece);
        }
    }
}

void CLevel_19_MG::RenderHalo() const
{
    const int jar = GetFreeJar();
    if (jar != None)
    {
        Halo.SetPosition3D(Pieces[jar == Held ? jar - FirstJar : jar].GetPlace());
        Halo.Render();
    }
}

void CLevel_19_MG::RenderPiece(int piece) const
{
    const bool waits = piece == Held && Highlighted;
    const bool moves = Pieces[piece].IsFlying() || (piece == Held && !waits);
    const bool isJar = piece >= FirstJar;
    CBalancePiece::ELook look = CBalancePiece::Lifted;
    if (isJar || !(moves || IsOnPan(piece)))
    {
        look = Rules.IsEmptyCup(isJar ? piece - FirstJar : piece) ? CBalancePiece::Light : CBalancePiece::Settled;
    }
    Pieces[piece].Render(look, !moves, waits ? HighlightScale : 1);
}
