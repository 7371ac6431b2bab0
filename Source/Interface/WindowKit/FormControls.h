#pragma once

#include <string>

namespace kvtgame {
class CGUIForm;
}

// The widgets of a window, by their names. A form need not have them all: one that it lacks is skipped.

bool IsTicked(const kvtgame::CGUIForm& form, const std::wstring& box, bool missing = false);
void SetTicked(kvtgame::CGUIForm& form, const std::wstring& box, bool ticked);
void SetShown(kvtgame::CGUIForm& form, const std::wstring& widget, bool shown);
void SetEnabled(kvtgame::CGUIForm& form, const std::wstring& widget, bool enabled);
void SetLabel(kvtgame::CGUIForm& form, const std::wstring& label, const std::wstring& text);
// Gives it this share of the form's alpha, until the form's is set again.
void SetFaint(kvtgame::CGUIForm& form, const std::wstring& widget, float share);
