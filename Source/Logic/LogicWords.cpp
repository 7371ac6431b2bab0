#include "Logic/LogicDefine.h"

#include <algorithm>
#include <span>

namespace {

struct SWord
{
    std::wstring_view Word;
    int Code;
};

constexpr SWord ObjectOperations[] = {
    {L"Visible", Op::Visible},
    {L"Open", Op::Open},
    {L"Add", Op::Add},
    {L"Delete", Op::Delete},
    {L"Run", Op::Run},
    {L"Start", Op::Run},
    {L"Play", Op::Run},
    {L"Cursor", Op::Cursor},
    {L"Update", Op::Update},
    {L"VisibleMask", Op::VisibleMask},
    {L"Stop", Op::Stop},
    {L"Close", Op::Close},
    {L"Render2D", Op::Render2D},
    {L"TopRender", Op::TopRender},
    {L"SetTextTips", Op::SetTextTips},
    {L"OpenAlwaysPick", Op::OpenAlwaysPick},
    {L"Sinhronize", Op::Sinhronize},
    {L"LoadTexture", Op::LoadTexture},
};

constexpr SWord ActionTypes[] = {
    {L"ObjTri", ActionType::ObjTri},
    {L"Obj", ActionType::Obj},
    {L"Sadanie_simple", ActionType::Sadanie_simple},
    {L"Sadanie_complex", ActionType::Sadanie_complex},
    {L"Sadanie_complex_kusok", ActionType::Sadanie_complex_kusok},
    {L"Level", ActionType::Level},
    {L"End", ActionType::End},
    {L"Beg", ActionType::Beg},
    {L"Rolik", ActionType::Rolik},
    {L"Predmet", ActionType::Predmet},
    {L"AmbientSound", ActionType::AmbientSound},
    {L"Sound", ActionType::Sound},
    {L"Musik", ActionType::Musik},
    {L"Action", ActionType::Action},
    {L"ActionE", ActionType::ActionE},
    {L"Region", ActionType::Region},
    {L"Music", ActionType::Music},
    {L"GlobalAmbientSound", ActionType::GlobalAmbientSound},
    {L"BackMainMenu", ActionType::BackMainMenu},
    {L"SetType", ActionType::SetType},
    {L"SetPredmet", ActionType::SetPredmet},
    {L"Dialog", ActionType::Dialog},
    {L"DialogHelpMessage", ActionType::DialogHelpMessage},
    {L"PageVHBook", ActionType::PageVHBook},
    {L"Collection", ActionType::Collection},
    {L"Morf", ActionType::Morf},
    {L"Animation", ActionType::Animation},
    {L"FrameAnim", ActionType::FrameAnim},
    {L"MaxAnim", ActionType::MaxAnim},
    {L"MaxAnim2", ActionType::MaxAnim2},
    {L"MoveSpline", ActionType::MoveSpline},
    {L"AnimModelLoop", ActionType::AnimModelLoop},
    {L"MoveTexture", ActionType::MoveTexture},
    {L"AnimationList", ActionType::AnimationList},
    {L"GamePanel", ActionType::GamePanel},
    {L"Dnevnik", ActionType::Dnevnik},
    {L"Goal", ActionType::Goal},
    {L"HelpMessage", ActionType::HelpMessage},
    {L"Camera", ActionType::Camera},
    {L"Wait", ActionType::Wait},
    {L"Overlay", ActionType::Overlay},
    {L"HintText", ActionType::HintText},
    {L"Tips", ActionType::Tips},
    {L"MapLocation", ActionType::MapLocation},
    {L"Hint", ActionType::Hint},
    {L"NamedValue", ActionType::NamedValue},
    {L"BackLevel", ActionType::BackLevel},
    {L"InteractivePredmet", ActionType::InteractivePredmet},
};

constexpr SWord ConditionTypes[] = {
    {L"Visible", Condition::Visible},
    {L"NoVisible", Condition::NoVisible},
    {L"Open", Condition::Open},
    {L"NoOpen", Condition::NoOpen},
    {L"Delete", Condition::Delete},
    {L"NoDelete", Condition::NoDelete},
    {L"Exist", Condition::Exist},
    {L"NoExist", Condition::NoExist},
    {L"CountRestKus", Condition::CountRestKus},
    {L"Cursor", Condition::Cursor},
    {L"Update", Condition::Update},
    {L"NoUpdate", Condition::NoUpdate},
    {L"RefQual", Condition::RefQual},
    {L"RefNoQual", Condition::RefNoQual},
    {L"Count", Condition::Count},
    {L"IsRandomLess", Condition::IsRandomLess},
};

constexpr SWord ActionIfTypes[] = {
    {L"ObjTri", ActionType::ObjTri},
    {L"Obj", ActionType::Obj},
    {L"Sadanie_simple", ActionType::Sadanie_simple},
    {L"Sadanie_complex", ActionType::Sadanie_complex},
    {L"Predmet", ActionType::Predmet},
};

int FindWord(std::span<const SWord> table, std::wstring_view word)
{
    for (const SWord& entry : table)
    {
        if (kvt::EqualNoCase(entry.Word, word))
        {
            return entry.Code;
        }
    }
    return UnknownWord;
}

}

int GetObjectOperation(std::wstring_view word)
{
    return FindWord(ObjectOperations, word);
}

int GetActionType(std::wstring_view word)
{
    return FindWord(ActionTypes, word);
}

int GetConditionType(std::wstring_view word)
{
    return FindWord(ConditionTypes, word);
}

int GetActionIfType(std::wstring_view word)
{
    return FindWord(ActionIfTypes, word);
}

std::wstring IfSuffix(size_t branch)
{
    return L"_if" + std::to_wstring(std::min<size_t>(branch + 1, 15));
}

bool SBackAction::IsEqual(const SBackAction& other, int mask) const
{
    const bool same[] = {
        Operation == other.Operation, Type == other.Type,     par1 == other.par1,     par2 == other.par2,
        par3 == other.par3,           par4 == other.par4,     par5 == other.par5,     par_i1 == other.par_i1,
        par_i2 == other.par_i2,       par_i3 == other.par_i3, par_i4 == other.par_i4, par_f1 == other.par_f1,
        par_f2 == other.par_f2,       par_f3 == other.par_f3, par_f4 == other.par_f4,
    };
    for (size_t bit = 0; bit < std::size(same); bit++)
    {
        if ((mask >> bit & 1) && !same[bit])
        {
            return false;
        }
    }
    return true;
}
