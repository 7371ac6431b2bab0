#include "Tavo/Gui/GUIForm.h"

#include "Tavo/Core/Find.h"
#include "Tavo/Core/Log.h"
#include "Tavo/Core/Xml.h"
#include "Tavo/Gui/GUIBackground.h"
#include "Tavo/Gui/GUICheckBox.h"
#include "Tavo/Gui/GUIEditBox.h"
#include "Tavo/Gui/GUIListBox.h"
#include "Tavo/Gui/GUIProgressBar.h"
#include "Tavo/Gui/GUISlider.h"
#include "Tavo/Gui/GUIStyles.h"

#include <algorithm>
#include <array>
#include <tinyxml.h>

namespace kvtgame {

namespace {

template <class T> std::unique_ptr<CGUIBaseObject> Make()
{
    return std::make_unique<T>();
}

struct SWidgetType
{
    const wchar_t* Name;
    std::unique_ptr<CGUIBaseObject> (*Make)();
};

constexpr std::array<SWidgetType, 9> WidgetTypes{{
    {L"Background", Make<CGUIBackground>},
    {L"Button", Make<CGUIButton>},
    {L"Label", Make<CGUILabel>},
    {L"CheckBox", Make<CGUICheckBox>},
    {L"Slider", Make<CGUISlider>},
    {L"ListBox", Make<CGUIListBox>},
    {L"EditBox", Make<CGUIEditBox>},
    {L"ProgressBar", Make<CGUIProgressBar>},
    {L"Point", Make<CGUIBaseObject>},
}};

}

CGUIForm::CGUIForm()
{
    Form = this;
}

int32_t CGUIForm::Load(const std::wstring& file, unsigned flags)
{
    TiXmlDocument document;
    const TiXmlElement* form = kvt::LoadXml(document, file) ? kvt::FirstChildElementUpper(&document, "Form") : nullptr;
    if (!form)
    {
        kvtcore::LogError(L"Load form %s", file);
        return KVT_FAIL;
    }
    return LoadProperty(form, flags);
}

int32_t CGUIForm::Load(const std::wstring& file, const std::wstring& modelFile, const std::wstring& triggerFile,
                       unsigned flags)
{
    Given.FileModel = modelFile;
    Given.TriggerModel = triggerFile;
    return Load(file, flags);
}

int32_t CGUIForm::LoadProperty(const TiXmlElement* form, unsigned flags)
{
    Release(); // that of the window's class too: it holds pointers to the old widgets
    auto defaults = std::make_shared<SGUIDefaults>(Given);
    defaults->ReadAround(form);
    Defaults = defaults;

    bool visible = true;
    kvt::Read(form, "Visible", visible);
    SetVisible(visible);
    const CGUIStyles styles(form);
    const auto loadStyled = [&](const TiXmlElement* parent) {
        const TiXmlElement styled = styles.Apply(parent);
        LoadElements(&styled, flags);
    };
    loadStyled(form);
    for (const TiXmlElement* window : kvt::ElementsUpper(form, "Window"))
    {
        loadStyled(window);
    }
    SaveHome();
    return 0;
}

void CGUIForm::LoadElements(const TiXmlElement* parent, unsigned flags)
{
    for (const TiXmlElement* element : kvt::ElementsUpper(parent, "Element"))
    {
        std::wstring word;
        kvt::Read(element, "Type", word);
        const SWidgetType* type =
            kvt::FindIf(WidgetTypes, [&](const SWidgetType& t) { return kvt::EqualNoCase(t.Name, word); });
        if (!type)
        {
            kvtcore::LogWarning(L"Unknown type %s of a widget", word);
            continue;
        }
        std::unique_ptr<CGUIBaseObject> widget = type->Make();
        widget->Form = this;
        widget->Defaults = Defaults;
        widget->Load(element, flags);
        Names.emplace(widget->GetName(), widget.get());
        AddWidget(std::move(widget));
    }
}

CGUIBaseObject* CGUIForm::FindWidget(const std::wstring& name) const
{
    const auto* widget = kvt::Lookup(Names, name);
    return widget ? *widget : nullptr;
}

void CGUIForm::Release()
{
    Names.clear();
    CGUIGroup::Release();
}

}
