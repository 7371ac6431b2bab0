#include "Tavo/Gui/GUIPropertyViewerVoid.h"

#include "Tavo/Gui/GUILabel.h"
#include "Tavo/Gui/GUIProgressBar.h"
#include "Tavo/Gui/KVTFactory.h"

namespace kvtgame {

template <class T> T* CGUIPropertyViewerVoid::Add(const T* view)
{
    std::unique_ptr<T> copy = KVTFactory::Clone(view);
    T* added = copy.get();
    if (added)
    {
        added->Sender = this;
        added->LoadPos();
        added->SetAlpha(GetAlpha());
        AddWidget(std::move(copy));
    }
    return added;
}

void CGUIPropertyViewerVoid::AddView(const CGUIBaseObject* view, bool show)
{
    if (CGUIBaseObject* added = Add(view))
    {
        added->SetVisible(show);
    }
}

void CGUIPropertyViewerVoid::AddView(const CGUILabel* view, const std::wstring& text)
{
    if (CGUILabel* added = Add(view))
    {
        added->SetText(text);
    }
}

void CGUIPropertyViewerVoid::AddView(const CGUIProgressBar* view, const float* value)
{
    CGUIProgressBar* added = Add(view);
    if (added && value)
    {
        Bars.push_back({added, value});
    }
}

int CGUIPropertyViewerVoid::Render()
{
    for (const SBar& bar : Bars)
    {
        bar.Widget->SetProgress(*bar.Value);
    }
    return CGUIGroup::Render();
}

void CGUIPropertyViewerVoid::Release()
{
    Bars.clear();
    CGUIGroup::Release();
}

}
