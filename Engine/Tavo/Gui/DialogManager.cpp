#include "Tavo/Gui/DialogManager.h"

#include "Tavo/Core/Find.h"
#include "Tavo/Core/Log.h"
#include "Tavo/Core/Xml.h"

#include <algorithm>
#include <tinyxml.h>

namespace kvtgame {

namespace {

std::wstring FindText(const SInitInfoKeyText& key)
{
    const CTextManager* texts = CGlobalTextManagerGetInstance();
    return texts ? texts->GetText(key) : L"";
}

}

int32_t CDialogManager::Load(const std::wstring& file, unsigned flags)
{
    Release();
    TiXmlDocument document;
    const TiXmlElement* dialogs =
        kvt::LoadXml(document, file) ? kvt::FirstChildElementUpper(&document, "Dialogs") : nullptr;
    if (!dialogs)
    {
        kvtcore::LogError(L"Load dialogs %s", file);
        return KVT_FAIL;
    }
    for (const TiXmlElement* element : kvt::ElementsUpper(dialogs, "Dialog"))
    {
        SDialog& dialog = Dialogs.emplace_back();
        dialog.Box.Load(element, flags);
        LoadInitInfoKeyText(dialog.Key, element, dialog.Box.GetDefaultKeyText());
        kvt::Read(element, "Width", dialog.Width);
        kvt::Read(element, "Time", dialog.Time);
        kvt::Read(element, "Fade", dialog.Fade);
    }
    return 0;
}

void CDialogManager::StartDialog(const std::wstring& box, const std::wstring* text, const SInitInfoKeyText* key)
{
    Stop();
    SDialog* dialog = kvt::Find(
        Dialogs, box, [](const SDialog& d) -> auto& { return d.Box.GetName(); });
    if (!dialog)
    {
        kvtcore::LogWarning(L"Unknown dialog %s", box);
        return;
    }
    Running = dialog;
    CTextBox& shown = Running->Box;
    const SInitInfoKeyText source = key ? *key : text ? SInitInfoKeyText() : Running->Key;
    shown.SetPosition3D(shown.GetSavePos());
    shown.SetText({}, Running->Width);
    shown.SetKey(source);
    if (text)
    {
        shown.SetText(*text, Running->Width);
    }
    shown.Show(Running->Fade);
    Reading = CReading(text ? *text : FindText(source));
    TimeLeft = Running->Fade + std::max(Running->Time, Reading.GetTime());
}

void CDialogManager::Stop()
{
    if (Running)
    {
        Running->Box.Hide(0);
        Running = nullptr;
    }
}

void CDialogManager::GiveWay()
{
    if (Running && !Reading.HasJustBegun())
    {
        TimeLeft = 0;
        Running->Box.Hide(Running->Fade);
    }
}

AABBox3 CDialogManager::GetBox() const
{
    if (!Running)
    {
        return {};
    }
    const Vec3 place = GetPosition3D() + Running->Box.GetPosition3D();
    const AABBox3 box = Running->Box.GetAABBoxPr();
    return {place + box.min, place + box.max};
}

void CDialogManager::MoveBox(const Vec3& way)
{
    if (Running)
    {
        Running->Box.SetPosition3D(Running->Box.GetPosition3D() + way);
    }
}

int CDialogManager::Update(float dt, CMouseCursor* cursor)
{
    if (!Running)
    {
        return 0;
    }
    Running->Box.Update(dt, cursor);
    Reading.Step(dt);
    if (TimeLeft > 0 && (TimeLeft -= dt) <= 0)
    {
        Running->Box.Hide(Running->Fade);
    }
    if (!Running->Box.IsShown())
    {
        Running = nullptr;
    }
    return 0;
}

int CDialogManager::Render()
{
    if (Running && GetVisible())
    {
        Running->Box.SetAlpha(GetAlpha());
        Running->Box.SetWorldMatrix3D(GetTempMatrix3D());
        Running->Box.Render();
    }
    return 0;
}

int CDialogManager::UnLoad(unsigned flags)
{
    for (SDialog& dialog : Dialogs)
    {
        dialog.Box.UnLoad(flags);
    }
    return 1;
}

void CDialogManager::Release()
{
    Running = nullptr;
    Dialogs.clear();
}

void CDialogManager::ReLoadTexts()
{
    for (SDialog& dialog : Dialogs)
    {
        dialog.Box.ReLoadTexts();
    }
}

}
