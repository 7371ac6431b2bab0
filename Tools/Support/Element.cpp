#include "Support/Element.h"

#include "Support/Numbers.h"
#include "Support/Problems.h"

#include <tinyxml.h>

CElement::CElement(const TiXmlElement& xml, const Transform& groups, CProblems& problems)
    : Xml(&xml), Problems(&problems), Place(groups)
{
    const auto own = ReadTransform(Text("transform"));
    if (own)
        Place = groups * *own;
    else
        Report("cannot read its transform");
}

const char* CElement::Find(const char* attribute) const
{
    return Xml->Attribute(attribute);
}

std::string CElement::GetKind() const
{
    return Xml->ValueStr();
}

std::string CElement::GetName() const
{
    return IsSeries() ? Text("data-name") : Text("id");
}

std::string CElement::Text(const char* attribute, const char* missing) const
{
    const char* text = Find(attribute);
    return text ? text : missing;
}

std::vector<double> CElement::Numbers(const char* attribute) const
{
    const auto numbers = ReadNumbers(Text(attribute));
    if (!numbers)
        Report(std::string(attribute) + " is no list of numbers");
    return numbers.value_or(std::vector<double>());
}

std::vector<double> CElement::Numbers(const char* attribute, std::size_t count) const
{
    std::vector<double> numbers = Numbers(attribute);
    if (!Has(attribute) || numbers.size() == count)
        return numbers;
    Report(std::string(attribute) + " needs " + std::to_string(count) + " numbers");
    return {};
}

double CElement::Number(const char* attribute, double missing) const
{
    const std::vector<double> number = Numbers(attribute, 1);
    return number.empty() ? missing : number[0];
}

std::optional<Box> CElement::Area() const
{
    const std::vector<double> area = Numbers("data-area", 4);
    if (area.empty())
        return std::nullopt;
    if (area[2] < 1 || area[3] < 1)
    {
        Report("data-area is empty");
        return std::nullopt;
    }
    return Box{area[0], area[1], area[2], area[3]};
}

double CElement::Depth() const
{
    const double depth = Number("data-y", 0);
    if (depth < -99 || depth > 1000)
        Report("data-y must lie between -99 and 1000");
    return depth;
}

Point CElement::Pivot(Point missing) const
{
    const std::vector<double> own = Numbers("data-pivot", 2);
    return own.empty() ? missing : Place({own[0], own[1]});
}

std::vector<SPiece> CElement::Pieces() const
{
    if (!IsSeries())
    {
        if (Has("data-cut") || Has("data-places") || Has("data-columns") || Has("data-rows"))
            Report("stands for many pieces and needs a data-name");
        return {{GetName(), {}}};
    }

    // Pieces at places of their own count as one long row; those of a cut picture lie in its columns and rows.
    const std::string pattern = GetName();
    int columns = int(Number("data-columns", 1)), rows = int(Number("data-rows", 1));
    if (const auto cut = Numbers("data-cut", 2); !cut.empty())
        columns = int(cut[0]), rows = int(cut[1]);
    else if (Has("data-places"))
        columns = int(Numbers("data-places").size() / 2), rows = 1;
    const int numbers = CountPlaceholders(pattern);
    if (numbers != 1 && numbers != 2)
        Report("the name of a series needs one or two places for numbers, like %d");
    if (Has("data-places") && Numbers("data-places").size() != std::size_t(columns) * rows * 2)
    {
        Report("data-places needs x and y for each piece");
        return {};
    }
    if (columns < 1 || rows < 1 || columns > 1000 || rows > 1000)
    {
        Report("is a series without pieces, or of too many");
        return {};
    }

    std::vector<SPiece> pieces;
    const int first = int(Number("data-first", 1));
    for (int row = 0; row < rows; ++row)
        for (int column = 0; column < columns; ++column)
        {
            std::vector<int> place = {first + row * columns + column};
            if (numbers == 2)
                place = {first + row, first + column};
            pieces.push_back({PutNumbers(pattern, place), place, column, row, row * columns + column});
        }
    return pieces;
}

Point CElement::WayTo(const SPiece& piece, Point pivot) const
{
    if (Has("data-places"))
    {
        const std::vector<double> places = Numbers("data-places");
        return Point{places[piece.Index * 2], places[piece.Index * 2 + 1]} - pivot;
    }
    const std::vector<double> step = Numbers("data-step", 2);
    return step.empty() ? Point{} : Point{step[0] * piece.Column, step[1] * piece.Row};
}

int CElement::CountFilters() const
{
    const auto count = [](const TiXmlElement& element, const auto& self) -> int {
        int filters = element.Attribute("filter") ? 1 : 0;
        for (const TiXmlElement* part = element.FirstChildElement(); part; part = part->NextSiblingElement())
            filters += self(*part, self);
        return filters;
    };
    return count(*Xml, count);
}

void CElement::Report(const std::string& reason) const
{
    const std::string name = GetName();
    Problems->Add(Xml->Row(), name.empty() ? '<' + GetKind() + '>' : name, reason);
}
