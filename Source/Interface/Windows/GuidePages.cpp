#include "Interface/Windows/GuidePages.h"

#include "Tavo/Core/Find.h"
#include "Tavo/Core/TextManager.h"
#include "Tavo/Core/Xml.h"

#include <algorithm>
#include <cstdio>
#include <ranges>
#include <sstream>

namespace {

std::wstring GetGuideText(Str key)
{
    const kvtgame::CTextManager* texts = CGlobalTextManagerGetInstance();
    return texts ? texts->GetText(L"k_guide", key) : L"";
}

// A chapter begins with the page that follows a comment or an element "Chapter<number>".
int ReadChapter(const TiXmlElement* page, int running)
{
    int chapter = 0;
    const TiXmlNode* before = page->PreviousSibling();
    return before && std::sscanf(before->Value(), "Chapter%3d", &chapter) == 1 ? chapter : running;
}

template <class Pages, class Wanted> const SGuidePage* FindWritten(Pages&& pages, Wanted wanted)
{
    return kvt::FindIf(pages, [&](const SGuidePage& page) { return wanted(page) && !GetGuideText(page.Text).empty(); });
}

}

bool CGuidePages::Load(Str file)
{
    Pages.clear();
    TiXmlDocument document;
    if (!kvt::LoadXml(document, file))
    {
        return false;
    }
    int chapter = 0;
    const TiXmlElement* component = kvt::FirstChildElementUpper(document.RootElement(), "Component");
    for (const TiXmlElement* element : kvt::ElementsUpper(component, "Page"))
    {
        SGuidePage page{.Chapter = chapter = ReadChapter(element, chapter)};
        if (!kvt::Read(element, "ID", page.ID))
        {
            continue;
        }
        if (!kvt::Read(element, "Text", page.Text))
        {
            kvt::Read(element, "ID", page.Text);
        }
        for (int place = 1; place <= MostShots; ++place)
        {
            if (int number = 0; kvt::Read(element, "scr" + std::to_string(place), number) && number != 0)
            {
                page.Scr.push_back(number);
            }
        }
        Pages.push_back(std::move(page));
    }
    return true;
}

const SGuidePage* CGuidePages::Find(int id) const
{
    return FindWritten(Pages, [=](const SGuidePage& page) { return page.ID == id; });
}

const SGuidePage* CGuidePages::FindAfter(int id) const
{
    return FindWritten(Pages, [=](const SGuidePage& page) { return page.ID > id; });
}

const SGuidePage* CGuidePages::FindBefore(int id) const
{
    return FindWritten(Pages | std::views::reverse, [=](const SGuidePage& page) { return page.ID < id; });
}

const SGuidePage* CGuidePages::FindFirstOf(int chapter) const
{
    return FindWritten(Pages, [=](const SGuidePage& page) { return page.Chapter == chapter; });
}

std::wstring CGuidePages::GetSteps(const SGuidePage& page)
{
    const std::wstring marker = GetGuideText(L"t_Marker");
    std::wistringstream lines(GetGuideText(page.Text));
    std::wstring steps;
    for (std::wstring line; std::getline(lines, line);)
    {
        if (!line.empty())
        {
            steps += (steps.empty() ? L"" : L"\n") + marker + line;
        }
    }
    return steps;
}
