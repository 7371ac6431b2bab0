#include "CheckContent/Forms.h"

#include "Tavo/Gui/GUIStyles.h"

std::deque<SWidget> ReadWidgets(Xml form)
{
    const kvtgame::CGUIStyles styles(form);
    std::deque<SWidget> widgets;
    for (Xml window : Children(form, "Window"))
        for (Xml origin : Children(window, "Element"))
        {
            TiXmlElement alone("Window");
            alone.InsertEndChild(*origin);
            const TiXmlElement styled = styles.Apply(&alone);
            for (Xml element : Children(&styled))
                widgets.push_back({*element, origin, form});
        }
    return widgets;
}
