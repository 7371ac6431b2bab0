#include "Levels/4-StormOnLoan/Level_19_MG.h"

#include "Levels/SceneKit/Scene.h"
#include "Players/InfoPlayer.h"

#include <algorithm>
#include <numeric>
#include <span>

using kvt::None;
using kvtmath::Vec3;

namespace {

const SceneClass<CLevel_19_MG> Joins{L"Back_19_MG.xml"};

constexpr auto Anchor = L"A_EffectSvecha", Id = L"B19_MG";
constexpr const wchar_t* Colours[PowderBalance::Cups] = {L"Blue", L"Green", L"Sinij", L"Red", L"Yellow"};
constexpr int Pans[] = {PowderBalance::Left, PowderBalance::Right};

constexpr float HighlightScale = 1.3f;
constexpr Vec3 JarAtCup{-97, 0, 56};

// Three loads stand side by side on a pan, and further ones on top of these, so that all dots can be counted.
constexpr Vec3 Seats[] = {{0, 0, -16}, {-78, 0, -14}, {78, 0, -14}};
constexpr float LoadHeights[PowderBalance::Loads] = {46, 46, 46, 46, 46, 56, 84};

// From the place of the pan, for the load that comes after these.
Vec3 GetNextSeat(std::span<const int> loads)
{
    const size_t column = loads.size() % std::size(Seats);
    Vec3 seat = Seats[column];
    for (size_t below = column; below < loads.size(); below += std::size(Seats))
    {
        seat.z += LoadHeights[loads[below]];
    }
    return seat;
}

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

int CLevel_19_MG::OnActionEvent(Str name, int type)
{
    return RunEvent(name, type,
                    {{L"a_back_start", [this] { Start(); }},
                     {L"a_reload_minigame", [this] { Reset(); }},
                     {L"B19_MG_start", [this] { InWork = true; }},
                     {L"B19_MG_pause_ON", [this] { Paused = true; }},
                     {L"B19_MG_pause_OFF", [this] { Paused = false; }},
                     {L"B19_MG_skip", [this] { Skip(); }}});
}

void CLevel_19_MG::Start()
{
    TapCamera(*this);
    SetCustomRender(Anchor, 1);
    BuildPieces();
    LetGo();
    PourCup = None;
    Paused = false;
    Finished = Rules.AreAllFilled(); // she may have left while the last pieces flew home
    InWork = FindValue(L"B19_MG_in_work") == ZoneActive;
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
    Play(L"B19MG_Reset");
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
    Play(L"B19MG_Skip");
    SendAllHome();
    for (int cup = 0; cup < PowderBalance::Cups; cup++)
    {
        Rules.Fill(cup);
        SaveCup(cup, SavedFull);
        Pieces[cup].Powder.Finish();
    }
    Finished = true;
    Complete(Id);
}

void CLevel_19_MG::SendAllHome()
{
    LetGo();
    PourCup = None;
    Rules.EmptyPans();
    std::ranges::for_each(Pieces, &CBalancePiece::FlyHome);
}

void CLevel_19_MG::UpdateLogic(float dt, Cursor cursor)
{
    cursor = FreeCursor(*this, cursor);
    Scale.Update(dt, Rules.GetLean());
    if (InWork)
    {
        UpdateGame(dt, Pointer(*this, Paused || Finished || PourCup != None ? nullptr : cursor));
    }
    CBaseLevel::UpdateLogic(dt, cursor);
}

void CLevel_19_MG::UpdateGame(float dt, const Pointer& pointer)
{
    MovePieces(dt);
    Held == None ? Reach(pointer) : UpdateHeld(pointer);
    if (PourCup != None && Pieces[PourCup].Powder.IsOver())
    {
        EndPour();
    }
    if (Finished && !IsAnythingMoving())
    {
        InWork = false;
        RunAction(L"B19_MG_complete");
        Complete(Id);
    }
}

void CLevel_19_MG::MovePieces(float dt)
{
    for (int piece = 0; piece < PieceCount; piece++)
    {
        Pieces[piece].Update(dt, piece == Held ? Highlighted : piece == GetFreeJar());
        if (!Pieces[piece].IsFlying())
        {
            Rules.Arrive(piece);
        }
    }
    for (const int pan : Pans)
    {
        const std::span<const int> loads = Rules.GetResting(pan);
        for (size_t i = 0; i < loads.size(); i++)
        {
            Pieces[loads[i]].Put(Scale.GetPan(pan).Place + GetNextSeat(loads.first(i)));
        }
    }
}

// With an empty hand: for a piece at home, or for the top one of a pan.
void CLevel_19_MG::Reach(const Pointer& pointer)
{
    for (int piece = 0; piece < PieceCount; piece++)
    {
        const bool isFree = piece < FirstJar ? !IsOnPan(piece) : piece == GetFreeJar();
        if (isFree && Pieces[piece].IsUnder(pointer) && !Pieces[piece].IsFlying() && pointer.OfferPress(L"cur_vzat"))
        {
            return Take(piece, pointer);
        }
    }
    for (const int pan : Pans)
    {
        if (!Rules.GetResting(pan).empty() && pointer.Over(Scale.GetPan(pan).HitMesh) &&
            pointer.OfferPress(L"cur_vzat"))
        {
            return Take(Rules.TakeTop(pan), pointer);
        }
    }
}

void CLevel_19_MG::Take(int piece, const Pointer& pointer)
{
    Held = piece;
    Hand.Take(Pieces[piece].GetPlace(), pointer);
    Pieces[piece].PlayPickSound();
    std::erase(DrawOrder, piece);
    DrawOrder.push_back(piece);
}

void CLevel_19_MG::UpdateHeld(const Pointer& pointer)
{
    const int piece = Held;
    if (piece >= FirstJar && piece != GetFreeJar()) // a load has landed since
    {
        LetGo();
        return Pieces[piece].FlyHome();
    }
    const CarryEvent event = Hand.Step(pointer);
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
            return StartPour(pour->Cup);
        }
    }
    else if (const int* pan = std::ranges::find_if(Pans, isOver); pan != std::end(Pans) && Rules.Place(piece, *pan))
    {
        return PutOnPan(piece, *pan);
    }
    Pieces[piece].FlyHome();
}

void CLevel_19_MG::PutOnPan(int load, int pan)
{
    std::vector<int> before = Rules.GetResting(pan);
    before.insert(before.end(), Rules.GetArriving(pan).begin(), Rules.GetArriving(pan).end());
    std::erase(before, load);
    Pieces[load].FlyToPan(Scale.GetPan(pan).Place + GetNextSeat(before));
}

// The show has a jar of its own. The piece is not drawn meanwhile, and goes on from where that one ends.
void CLevel_19_MG::StartPour(int cup)
{
    PourCup = cup;
    Pieces[cup].Powder.Start();
    Pieces[FirstJar + cup].Put(Pieces[cup].GetPlace() + JarAtCup);
    Play(L"B19MG_Zasypaem_poroshok");
}

void CLevel_19_MG::EndPour()
{
    const int cup = std::exchange(PourCup, None);
    Rules.Fill(cup);
    SaveCup(cup, SavedFull);
    Pieces[FirstJar + cup].FlyHome();
    if (Rules.AreAllFilled())
    {
        Finished = true;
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
    return pour && PourCup == None ? FirstJar + pour->Cup : None;
}

bool CLevel_19_MG::IsOnPan(int piece) const
{
    return std::ranges::any_of(Pans, [&](int pan) { return std::ranges::count(Rules.GetResting(pan), piece) > 0; });
}

bool CLevel_19_MG::IsAnythingMoving() const
{
    return std::ranges::any_of(Pieces, &CBalancePiece::IsFlying);
}

void CLevel_19_MG::RenderEntry(SBackObject& entry)
{
    if (InWork && kvt::EqualNoCase(entry.NameModel, Anchor))
    {
        RenderPieces();
    }
    CBaseLevel::RenderEntry(entry);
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

// Jars at home stand behind the pans; all else that lies on no pan is in front of them.
void CLevel_19_MG::RenderPieces() const
{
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
        for (const int load : Rules.GetResting(pan))
        {
            RenderPiece(load);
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
