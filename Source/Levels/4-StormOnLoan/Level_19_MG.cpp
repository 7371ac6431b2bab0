#include "Levels/4-StormOnLoan/Level_19_MG.h"

#include "Levels/SceneKit/Scene.h"
#include "Players/InfoPlayer.h"

#include <algorithm>
#include <numeric>

using kvt::None;
using kvtmath::Vec3;

namespace {

const SceneClass<CLevel_19_MG> Joins{L"Back_19_MG.xml"};

constexpr auto Anchor = L"A_EffectSvecha", Id = L"B19_MG";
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
    PourCup = SentJar = None;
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
    PourCup = SentJar = None;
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
    if (SentJar != None && !Pieces[SentJar].IsFlying())
    {
        PourSentJar();
    }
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
            Pieces[loads[i]].Put(Scale.GetPan(pan).Place + GetSeat(loads[i], loads.first(i)));
        }
    }
}

// With an empty hand: for a piece at home, for the load on a pan that she touches, or beside them for the last one.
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
            const int touched = FindTouchedLoad(pan, pointer);
            Rules.Take(touched);
            return Take(touched, pointer);
        }
    }
}

int CLevel_19_MG::FindTouchedLoad(int pan, const Pointer& pointer) const
{
    const std::vector<int>& loads = Rules.GetResting(pan);
    const auto touched =
        std::find_if(loads.rbegin(), loads.rend(), [&](int load) { return Pieces[load].IsTouchedOnPan(pointer); });
    return touched == loads.rend() ? loads.back() : *touched;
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
    if (piece >= FirstJar && event == CarryEvent::Clicked)
    {
        LetGo();
        return SendToCup(piece);
    }
    Highlighted = Hand.Hangs() && pointer.Finger;
    Pieces[piece].Put(Highlighted ? Hand.Home() : Hand.Place());
    if (event == CarryEvent::Drop)
    {
        LetGo();
        Drop(piece, pointer);
    }
}

// On the pan if the piece is over it, or the pointer.
void CLevel_19_MG::Drop(int piece, const Pointer& pointer)
{
    const auto isOver = [&](int pan) {
        const kvtgame::CTriangleObject3D* mesh = Scale.GetPan(pan).HitMesh;
        return Hit(*this, mesh, Pieces[piece].GetPlace()) || pointer.Over(mesh);
    };
    if (piece >= FirstJar)
    {
        if (const auto pour = Rules.FindPour(); pour && isOver(pour->Pan))
        {
            return StartPour(pour->Cup);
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

void CLevel_19_MG::PutOnPan(int load, int pan)
{
    std::vector<int> before = Rules.GetResting(pan);
    before.insert(before.end(), Rules.GetArriving(pan).begin(), Rules.GetArriving(pan).end());
    std::erase(before, load);
    std::array<int, std::size(ColumnFeet)> counts{};
    for (const int other : before)
    {
        counts[Columns[other]]++;
    }
    Columns[load] = size_t(std::ranges::min_element(counts) - counts.begin());
    Pieces[load].FlyToPan(Scale.GetPan(pan).Place + GetSeat(load, before));
}

// From the place of its pan, on which these came before it.
Vec3 CLevel_19_MG::GetSeat(int load, std::span<const int> before) const
{
    Vec3 seat = ColumnFeet[Columns[load]];
    for (const int other : before)
    {
        seat.z += Columns[other] == Columns[load] ? LoadHeights[other] : 0;
    }
    return seat;
}

// A jar has only one cup to go to, so that a click on it is enough.
void CLevel_19_MG::SendToCup(int jar)
{
    SentJar = jar;
    Pieces[jar].FlyToPan(Pieces[jar - FirstJar].GetPlace() + JarAtCup);
}

void CLevel_19_MG::PourSentJar()
{
    const int jar = std::exchange(SentJar, None);
    jar == GetFreeJar() ? StartPour(jar - FirstJar) : Pieces[jar].FlyHome(); // the pans may have changed since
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
