#include "Interface/WindowKit/FormControls.h"

#include "Tavo/Gui/GUICheckBox.h"
#include "Tavo/Gui/GUIForm.h"

bool IsTicked(const kvtgame::CGUIForm& form, const std::wstring& box, bool missing)
{
    const auto* found = form.GetChild<kvtgame::CGUICheckBox>(box);
    return found ? found->GetCheck() : missing;
}

void SetTicked(kvtgame::CGUIForm& form, const std::wstring& box, bool ticked)
{
    if (auto* found = form.GetChild<kvtgame::CGUICheckBox>(box))
    {
        found->SetCheck(ticked);
    }
}

void SetShown(kvtgame::CGUIForm& form, const std::wstring& widget, bool shown)
{
    if (kvtgame::CGUIBaseObject* found = form.GetChild(widget))
    {
        found->SetVisible(shown);
    }
}

void SetEnabled(kvtgame::CGUIForm& form, const std::wstring& widget, bool enabled)
{
    if (kvtgame::CGUIBaseObject* found = form.GetChild(widget))
    {
        found->SetEnable(enabled);
    }
}

void SetLabel(kvtgame::CGUIForm& form, const std::wstring& label, const std::wstring& text)
{
    if (auto* found = form.GetChild<kvtgame::CGUILabel>(label))
    {
        found->SetText(text);
    }
}

void SetFaint(kvtgame::CGUIForm& form, const std::wstring& widget, float share)
{
    if (kvtgame::CGUIBaseObject* found = form.GetChild(widget))
    {
        found->SetAlpha(form.GetAlpha() * share);
    }
}
