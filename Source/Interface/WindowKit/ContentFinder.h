#pragma once

#include <set>
#include <string>

namespace kvtgame {
class CGUILabel;
}

// Puts pictures and texts into a window that learns their names only during play. What the data lacks stays blank and
// costs one line of the log, however often it is asked for.
class CContentFinder
{
public:
    void ShowText(kvtgame::CGUILabel* label, const std::wstring& section, const std::wstring& key);

    // On a widget or a model. Without the file it is hidden, or it would keep the picture before.
    template <class Frame> void ShowPicture(Frame* frame, const std::wstring& file)
    {
        if (frame)
        {
            const bool found = frame->SetTexture(file);
            frame->SetVisible(found);
            Check(found, file);
        }
    }

private:
    void Check(bool found, const std::wstring& name);

    std::set<std::wstring> Missed;
};
