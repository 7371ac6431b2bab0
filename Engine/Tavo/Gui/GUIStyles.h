#pragma once

#include <tinyxml.h>

namespace kvtgame {

// What the forms of one family share, from the file that a form names in its attribute Styles. A Style holds attributes
// that an element takes where it has none of its own; a Group holds elements that stand in for the one that names it.
class CGUIStyles
{
public:
    explicit CGUIStyles(const TiXmlElement* form); // a form that names no file has none

    // A parent of these Element children alone, with their styles and groups written out. Unknown names are logged.
    TiXmlElement Apply(const TiXmlElement* parent) const;

private:
    void WriteOut(const TiXmlElement* parent, TiXmlElement& to, int depth) const;
    const TiXmlElement* Find(const TiXmlElement& element, const char* kind) const; // null: it names none
    TiXmlElement WithStyle(TiXmlElement element) const;

    TiXmlDocument Document;
};

}
