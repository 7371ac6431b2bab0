#pragma once

#include "Tavo/Math/Math.h"
#include "Tavo/Render/Mesh.h"

#include <cstdint>
#include <memory>
#include <span>
#include <string>
#include <unordered_map>
#include <unordered_set>
#include <utility>
#include <vector>

namespace kvtcore {

// What containers hold, shared by all objects made of it.
struct SModel
{
    std::wstring Name, Picture, Render;
    kvtmath::Mat4 Transform;
    kvtmath::AABBox3 Box;
    std::vector<SVertex> Vertices;
    std::vector<uint16_t> Triangles;
    std::vector<int32_t> Source;
    bool Wrap = false;
};

kvtmath::AABBox3 FindBox(std::span<const SVertex> vertices);

struct SHitShape
{
    kvtmath::Mat4 Transform;
    kvtmath::AABBox3 Box;
    std::vector<kvtmath::Vec3> Corners; // three for each triangle
};

struct SPointSet
{
    kvtmath::Mat4 Transform;
    std::vector<kvtmath::Vec3> Points;
};

// Things by name, and the first of them for those who do not care.
template <class T> class CNamedThings
{
public:
    void Add(const std::wstring& name, std::shared_ptr<const T> thing) // the first one of a name holds
    {
        First = First ? First : thing;
        Things.try_emplace(name, std::move(thing));
    }
    std::shared_ptr<const T> Find(const std::wstring& name) const
    {
        const auto found = Things.find(name);
        return found != Things.end() ? found->second : name.empty() ? First : nullptr;
    }
    int GetCount() const { return int(Things.size()); }

private:
    std::unordered_map<std::wstring, std::shared_ptr<const T>> Things;
    std::shared_ptr<const T> First;
};

struct SContainer
{
    CNamedThings<SModel> Models;
    CNamedThings<SHitShape> Meshes;
    CNamedThings<SPointSet> Sets;
    bool Damaged = false; // already logged
};

// The files with models, hit meshes and point sets. Each is parsed at the first question about it, and kept. Missing
// files and names are logged once.
class CContainers
{
public:
    const SContainer* Find(const std::wstring& file); // null: no such file
    std::shared_ptr<const SModel> FindModel(const std::wstring& file, const std::wstring& name);
    std::shared_ptr<const SHitShape> FindMesh(const std::wstring& file, const std::wstring& name);
    std::shared_ptr<const SPointSet> FindSet(const std::wstring& file, const std::wstring& name);

    // Says once that a name is missing.
    void LogMissing(const std::wstring& file, const std::wstring& name);

private:
    std::unordered_map<std::wstring, const SContainer*> Names; // as callers spell them, in the current language
    std::unordered_map<std::string, std::unique_ptr<SContainer>> Files; // by their real paths
    std::unordered_set<std::wstring> Missing;
    std::wstring Language;
};

}
