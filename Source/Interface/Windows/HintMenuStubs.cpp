// Simplest answers, so that everything links; the owner of CHintMenu deletes this file when the real sources come.
#include "Interface/Windows/HintMenu.h"

struct CHintMenu::SState
{};

CHintMenu::CHintMenu() = default;

CHintMenu::~CHintMenu() = default;

int32_t CHintMenu::LoadFromXml(Str)
{
    return {};
}

void CHintMenu::SelectMessage(Str) {}

void CHintMenu::ShowMessage(const SPlace&) {}

int CHintMenu::UpdateQueue(float, Cursor)
{
    return {};
}

void CHintMenu::CloseMessage(bool, float) {}

bool CHintMenu::IsShown() const
{
    return {};
}

bool CHintMenu::GetCheck() const
{
    return {};
}

std::wstring CHintMenu::GetMessageKey() const
{
    return {};
}

void CHintMenu::Render() {}

void CHintMenu::ReInit() {}

void CHintMenu::ReInitLayout() {}

void CHintMenu::ReLoadTexts() {}

kvtmath::AABBox3 CHintMenu::GetAABBox() const
{
    return {};
}
