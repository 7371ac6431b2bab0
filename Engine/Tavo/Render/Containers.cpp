#include "Tavo/Render/Containers.h"

#include "Tavo/Core/FileSystem.h"
#include "Tavo/Core/Log.h"
#include "Tavo/Core/Xml.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <cstring>
#include <functional>
#include <limits>
#include <numbers>

#include <tinyxml.h>

using kvtmath::AABBox3;
using kvtmath::Vec3;

namespace kvtcore {
namespace {

constexpr size_t MaxVertices = std::numeric_limits<uint16_t>::max();
constexpr float MaxPlace = 1e6f; // units; what lies farther away is damage

// Numbers separated by blanks or commas. A text that is anything else gives none.
template <class T> std::vector<T> ReadNumbers(const TiXmlElement* element, const char* name)
{
    const TiXmlAttribute* attribute = kvt::FindUpper(element, name);
    std::vector<T> numbers;
    const char* at = attribute ? attribute->Value() : "";
    const char* const end = at + std::strlen(at);
    const auto skipBlanks = [&] {
        while (at != end && std::strchr(" ,\t\r\n", *at))
        {
            ++at;
        }
    };
    for (skipBlanks(); at != end; skipBlanks())
    {
        T number{};
        const auto [next, error] = std::from_chars(at, end, number);
        if (error != std::errc())
        {
            return {};
        }
        numbers.push_back(number);
        at = next;
    }
    return numbers;
}

bool IsSane(const Vec3& v)
{
    return std::abs(v.x) < MaxPlace && std::abs(v.y) < MaxPlace && std::abs(v.z) < MaxPlace; // false for NaN too
}

template <class T, class PlaceOf> AABBox3 BoxOf(std::span<const T> corners, PlaceOf placeOf)
{
    AABBox3 box;
    for (size_t i = 0; i < corners.size(); ++i)
    {
        const Vec3& p = placeOf(corners[i]);
        box.min = i == 0 ? p : Vec3{std::min(box.min.x, p.x), std::min(box.min.y, p.y), std::min(box.min.z, p.z)};
        box.max = i == 0 ? p : Vec3{std::max(box.max.x, p.x), std::max(box.max.y, p.y), std::max(box.max.z, p.z)};
    }
    return box;
}

// "Angle" turns the thing about its pivot: degrees, counter-clockwise on the screen.
bool ReadPlace(const TiXmlElement* element, kvtmath::Mat4& transform)
{
    const Vec3 place = kvtmath::ReadVec3Attributes(element);
    float angle = 0;
    kvt::Read(element, "Angle", angle);
    transform = kvtmath::TranslationMatrix4x4(place);
    if (angle != 0)
    {
        transform = kvtmath::RotationYMatrix4x4(angle * std::numbers::pi_v<float> / 180) * transform;
    }
    return IsSane(place) && std::isfinite(angle);
}

// The upright rectangle, seen from the pivot.
struct SRectangle
{
    explicit SRectangle(const TiXmlElement* element)
    {
        float width = 0, height = 0, dx = 0, dz = 0;
        kvt::Read(element, "Width", width);
        kvt::Read(element, "Height", height);
        kvt::Read(element, "DX", dx);
        kvt::Read(element, "DZ", dz);
        Left = dx - width / 2;
        Right = dx + width / 2;
        Bottom = dz - height / 2;
        Top = dz + height / 2;
    }
    float Left, Top, Right, Bottom;
};

bool AreTrianglesSound(const std::vector<int>& triangles, size_t corners)
{
    return !triangles.empty() && triangles.size() % 3 == 0 &&
           std::ranges::all_of(triangles, [corners](int i) { return i >= 0 && size_t(i) < corners; });
}

// The rectangle as a net of cells, row by row from the upper left.
bool MakeNet(const TiXmlElement* element, uint32_t color, SModel& model)
{
    std::vector<int> cells = ReadNumbers<int>(element, "Cells");
    if (cells.size() != 2)
    {
        cells = {1, 1};
    }
    std::vector<float> part = ReadNumbers<float>(element, "Part");
    if (part.size() != 4)
    {
        part = {0, 0, 1, 1};
    }
    const int columns = cells[0], rows = cells[1];
    if (columns < 1 || rows < 1 || columns > 1000 || rows > 1000 || size_t((columns + 1) * (rows + 1)) > MaxVertices)
    {
        return false;
    }
    const SRectangle area(element);
    for (int row = 0; row <= rows; ++row)
    {
        for (int column = 0; column <= columns; ++column)
        {
            const float x = float(column) / float(columns), y = float(row) / float(rows);
            model.Vertices.push_back({{std::lerp(area.Left, area.Right, x), 0, std::lerp(area.Top, area.Bottom, y)},
                                      color,
                                      std::lerp(part[0], part[2], x),
                                      std::lerp(part[1], part[3], y)});
        }
    }
    for (int row = 0; row < rows; ++row)
    {
        for (int column = 0; column < columns; ++column)
        {
            const auto corner = uint16_t(row * (columns + 1) + column);
            const auto below = uint16_t(corner + columns + 1);
            for (const int i : {int(corner), corner + 1, below + 1, int(corner), below + 1, int(below)})
            {
                model.Triangles.push_back(uint16_t(i));
            }
        }
    }
    return true;
}

// Free corners: "x y z u v" for each.
bool ReadNet(const TiXmlElement* element, const std::vector<float>& corners, uint32_t color, SModel& model)
{
    const std::vector<int> triangles = ReadNumbers<int>(element, "Triangles");
    const size_t count = corners.size() / 5;
    if (corners.size() % 5 != 0 || count > MaxVertices || !AreTrianglesSound(triangles, count))
    {
        return false;
    }
    for (size_t i = 0; i < corners.size(); i += 5)
    {
        model.Vertices.push_back({{corners[i], corners[i + 1], corners[i + 2]}, color, corners[i + 3], corners[i + 4]});
    }
    model.Triangles.assign(triangles.begin(), triangles.end());
    return true;
}

bool Read(const TiXmlElement* element, SModel& model)
{
    uint32_t color = 0xFFFFFFFF;
    kvt::ReadColor(element, "Color", color);
    kvt::Read(element, "Name", model.Name);
    kvt::Read(element, "Picture", model.Picture);
    kvt::Read(element, "Render", model.Render);
    kvt::Read(element, "Wrap", model.Wrap);
    const std::vector<float> corners = ReadNumbers<float>(element, "Vertices");
    if (!ReadPlace(element, model.Transform) ||
        !(corners.empty() ? MakeNet(element, color, model) : ReadNet(element, corners, color, model)) ||
        !std::ranges::all_of(model.Vertices, IsSane, &SVertex::Place))
    {
        return false;
    }
    model.Box = FindBox(model.Vertices);
    model.Source = ReadNumbers<int32_t>(element, "Source");
    if (model.Source.size() != model.Vertices.size())
    {
        model.Source.clear();
    }
    return true;
}

// A convex outline is cut into a fan of triangles.
bool Read(const TiXmlElement* element, SHitShape& mesh)
{
    std::vector<float> outline = ReadNumbers<float>(element, "Points");
    if (outline.empty())
    {
        const SRectangle area(element);
        outline = {area.Left, area.Top, area.Right, area.Top, area.Right, area.Bottom, area.Left, area.Bottom};
    }
    const size_t count = outline.size() / 2;
    std::vector<int> triangles = ReadNumbers<int>(element, "Triangles");
    if (!kvt::FindUpper(element, "Triangles"))
    {
        for (int i = 2; i < int(count); ++i)
        {
            triangles.insert(triangles.end(), {0, i - 1, i});
        }
    }
    if (outline.size() % 2 != 0 || count > MaxVertices || !AreTrianglesSound(triangles, count))
    {
        return false;
    }
    for (const int corner : triangles)
    {
        mesh.Corners.push_back({outline[size_t(corner) * 2], 0, outline[size_t(corner) * 2 + 1]});
    }
    mesh.Box = BoxOf(std::span<const Vec3>(mesh.Corners), std::identity());
    return ReadPlace(element, mesh.Transform) && std::ranges::all_of(mesh.Corners, IsSane);
}

bool Read(const TiXmlElement* element, SPointSet& set)
{
    const std::vector<float> list = ReadNumbers<float>(element, "List");
    for (size_t i = 0; i + 2 < list.size(); i += 3)
    {
        set.Points.push_back({list[i], list[i + 1], list[i + 2]});
    }
    return list.size() % 3 == 0 && ReadPlace(element, set.Transform) && std::ranges::all_of(set.Points, IsSane);
}

template <class T>
void ReadAll(const TiXmlElement* root, const char* kind, const std::wstring& file, CNamedThings<T>& things)
{
    for (const TiXmlElement* element : kvt::ElementsUpper(root, kind))
    {
        const std::wstring name = kvt::ValueUnicode(kvt::FindUpper(element, "Name"));
        auto thing = std::make_shared<T>();
        if (Read(element, *thing))
        {
            things.Add(name, std::move(thing));
        }
        else
        {
            LogError(L"%s %s of %s is damaged", kvt::FromUtf8(kind), name, file);
        }
    }
}

}

AABBox3 FindBox(std::span<const SVertex> vertices)
{
    return BoxOf(vertices, [](const SVertex& v) { return v.Place; });
}

const SContainer* CContainers::Find(const std::wstring& file)
{
    const kvtfile::CFileSystem* files = CGlobalFileSystemGetInstance2();
    if (files && files->GetLanguage() != Language)
    {
        Language = files->GetLanguage();
        Names.clear(); // a name may now stand for another file
    }
    const auto [known, isNew] = Names.try_emplace(file, nullptr);
    if (!isNew || !files)
    {
        return known->second;
    }
    const std::filesystem::path path = files->Find(file);
    if (path.empty())
    {
        return nullptr;
    }
    std::unique_ptr<SContainer>& container = Files[path.string()];
    if (!container)
    {
        container = std::make_unique<SContainer>();
        TiXmlDocument document;
        container->Damaged = !kvt::LoadXml(document, file);
        if (container->Damaged)
        {
            LogError(L"Container %s is damaged", file);
        }
        ReadAll(document.RootElement(), "Model", file, container->Models);
        ReadAll(document.RootElement(), "Mesh", file, container->Meshes);
        ReadAll(document.RootElement(), "Set", file, container->Sets);
    }
    return known->second = container.get();
}

std::shared_ptr<const SModel> CContainers::FindModel(const std::wstring& file, const std::wstring& name)
{
    const SContainer* container = Find(file);
    return container ? container->Models.Find(name) : nullptr;
}

std::shared_ptr<const SHitShape> CContainers::FindMesh(const std::wstring& file, const std::wstring& name)
{
    const SContainer* container = Find(file);
    return container ? container->Meshes.Find(name) : nullptr;
}

std::shared_ptr<const SPointSet> CContainers::FindSet(const std::wstring& file, const std::wstring& name)
{
    const SContainer* container = Find(file);
    return container ? container->Sets.Find(name) : nullptr;
}

void CContainers::LogMissing(const std::wstring& file, const std::wstring& name)
{
    const SContainer* container = Find(file);
    if ((!container || !container->Damaged) && Missing.insert(file + L'\n' + name).second)
    {
        LogError(container ? L"%s has no %s" : L"There is no file %s for %s", file, name);
    }
}

}
