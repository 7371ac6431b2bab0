#include "Objects/source/Keyframes.h"

#include "Helpers/source/TextTools.h"
#include "Tavo/Core/Find.h"
#include "Tavo/Core/Log.h"
#include "Tavo/Core/Text.h"
#include "Tavo/Core/Xml.h"

#include <algorithm>
#include <cmath>
#include <tinyxml.h>

using kvtmath::Vec3;

namespace {

// What a track does before its first and after its last key.
enum class Range
{
    Constant,
    Oscillate,
    Loop,
    Linear,
    Relative
};

template <class T> struct Key
{
    int Frame;
    T Value;
};

template <class T> struct Controller
{
    std::vector<Key<T>> Keys;
    Range Before = Range::Constant, After = Range::Constant;
};

// The controllers of one node that count.
struct NodeControllers
{
    Controller<float> Alpha, U, V;
    Controller<Vec3> Scale;
    std::vector<std::pair<int, Controller<Vec3>>> Vertices;
};

Range ReadRange(const TiXmlElement* controller, const char* attribute)
{
    static constexpr std::pair<const wchar_t*, Range> Words[] = {
        {L"oscillate", Range::Oscillate},
        {L"loop", Range::Loop},
        {L"cycle", Range::Loop},
        {L"linear", Range::Linear},
        {L"relativeRepeat", Range::Relative},
    };
    std::wstring word;
    kvt::Read(controller, attribute, word);
    const auto* known = kvt::Find(Words, word, [](const auto& row) { return row.first; });
    return known ? known->second : Range::Constant;
}

float NumberAt(const std::vector<std::wstring>& words, size_t index)
{
    return index < words.size() ? kvt::ToFloat(words[index]) : 0;
}

// The modelling program has z upwards; its third number is our second.
Vec3 VectorAt(const std::vector<std::wstring>& words, size_t index)
{
    return {NumberAt(words, index), NumberAt(words, index + 2), NumberAt(words, index + 1)};
}

bool ReadValue(const TiXmlElement* key, float& value)
{
    return kvt::Read(key, "v", value);
}

bool ReadValue(const TiXmlElement* key, Vec3& value)
{
    std::wstring text;
    if (!kvt::Read(key, "v", text))
    {
        return false;
    }
    std::vector<std::wstring> words;
    SplitString(text, L" ", words);
    value = VectorAt(words, 0);
    return true;
}

// The player that takes the first of two controllers also names its reader.
void LogOutOfRange(const wchar_t* what, Twins twins)
{
    const wchar_t* reader = twins == Twins::First ? L"CMaxAnim2::LoadControlersAnimFromXAF. " : L"";
    kvtcore::LogWarning(L"%s%s out of range", reader, what);
}

template <class T>
Controller<T> ReadController(const TiXmlElement* element, const char* keyName, const wchar_t* kind, T missing,
                             const KeyTracks& tracks, Twins twins, bool needsValue = false)
{
    Controller<T> controller;
    for (const TiXmlElement* key : kvt::ElementsUpper(kvt::FirstChildElementUpper(element, "Keys"), keyName))
    {
        int ticks = 0;
        if (!kvt::Read(key, "t", ticks) || (needsValue && !kvt::FindUpper(key, "v")))
        {
            continue;
        }
        const int frame = std::clamp(ticks / tracks.TicksPerFrame, 0, tracks.Count - 1);
        if (frame != ticks / tracks.TicksPerFrame)
        {
            LogOutOfRange(kind, twins);
        }
        T value = missing;
        ReadValue(key, value);
        controller.Keys.push_back({frame, value});
    }
    if (controller.Keys.size() > 1)
    {
        controller.Before = ReadRange(element, "outOfRangeBefore");
        controller.After = ReadRange(element, "outOfRangeAfter");
    }
    return controller;
}

template <class T> void Choose(Controller<T>& chosen, Controller<T> found, Twins twins)
{
    if (!found.Keys.empty() && (chosen.Keys.empty() || twins == Twins::Last))
    {
        chosen = std::move(found);
    }
}

NodeControllers ReadControllers(const TiXmlElement* node, const KeyTracks& tracks, Twins twins)
{
    NodeControllers found;
    for (const TiXmlElement* element : kvt::ElementsUpper(node, "Controller"))
    {
        std::wstring name;
        std::vector<std::wstring> words;
        kvt::Read(element, "name", name);
        SplitString(name, L" ", words);
        const std::wstring last = words.empty() ? L"" : words.back();
        const std::wstring before = words.size() < 2 ? L"" : words[words.size() - 2];

        if (last == L"Visibility")
        {
            Controller<float> alpha = ReadController(element, "Key", L"AnimKeyAlpha", 1.f, tracks, twins);
            for (Key<float>& key : alpha.Keys)
            {
                key.Value = twins == Twins::First ? std::max(key.Value, 0.f) : key.Value;
            }
            Choose(found.Alpha, std::move(alpha), twins);
        }
        else if (last == L"Scale" && before != L"X" && before != L"Y" && before != L"Z")
        {
            Choose(found.Scale, ReadController(element, "K", L"AnimKeyScale", Vec3{1, 1, 1}, tracks, twins), twins);
        }
        else if (last == L"Offset" && before == L"U")
        {
            Choose(found.U, ReadController(element, "Key", L"AnimKeyU", 0.f, tracks, twins), twins);
        }
        else if (last == L"Offset" && before == L"V")
        {
            Choose(found.V, ReadController(element, "Key", L"AnimKeyV", 0.f, tracks, twins), twins);
        }
        else if (before == L"Vertex")
        {
            Controller<Vec3> corner =
                ReadController(element, "K", L"AnimKeyVertex", Vec3{}, tracks, twins, twins == Twins::First);
            corner.Before = corner.After = Range::Constant;
            found.Vertices.emplace_back(kvt::ToInt(last) - 1, std::move(corner));
        }
    }
    return found;
}

// The frames beyond the keys: from `edge`, the frame of the outermost key there, away from `far`, that of the other
// end.
struct Side
{
    int Edge, Far, Step;
};

template <class T> void GoOnStraight(std::vector<T>& track, const Side& side, const T& slope)
{
    for (int frame = side.Edge + side.Step; frame >= 0 && frame < int(track.size()); frame += side.Step)
    {
        track[size_t(frame)] = track[size_t(frame - side.Step)] + slope;
    }
}

// `rise` is the way from the value at the far end to that at the edge, which a relative repetition adds each time.
template <class T> void Repeat(std::vector<T>& track, const Side& side, Range range, const T& rise)
{
    const auto [edge, far, step] = side;
    const auto has = [&](int frame) { return frame >= 0 && frame < int(track.size()); };

    // Repetitions skip the frame in which the ends meet; before the first key a relative one leaves out its last.
    const int begin = range == Range::Relative && step < 0 ? far + step : far;
    int source = range == Range::Oscillate ? edge - step : begin;
    int direction = -step; // of an oscillating source
    for (int frame = edge + step; has(frame); frame += step)
    {
        if (has(source))
        {
            track[size_t(frame)] = range == Range::Relative ? track[size_t(source)] + rise : track[size_t(source)];
        }
        const bool atEdge = (source - edge) * step >= 0;
        const bool atFar = (source - far) * step <= 0;
        if (range == Range::Oscillate)
        {
            direction = atEdge ? -step : atFar ? step : direction;
            source += direction;
        }
        else
        {
            source = (atEdge ? begin : source) + step;
        }
    }
}

template <class T> void Extend(std::vector<T>& track, const Side& side, Range range, const T& rise)
{
    const int inner = side.Edge - side.Step;
    if (range == Range::Constant)
    {
        GoOnStraight(track, side, T{});
    }
    else if (range != Range::Linear)
    {
        Repeat(track, side, range, rise);
    }
    else if (inner >= 0 && inner < int(track.size()))
    {
        GoOnStraight(track, side, track[size_t(side.Edge)] - track[size_t(inner)]);
    }
}

// Works a controller out for every frame. A track that is there already is written over.
template <class T> void Bake(std::vector<T>& track, const Controller<T>& controller, int count, const T& missing)
{
    const std::vector<Key<T>>& keys = controller.Keys;
    if (keys.empty())
    {
        return;
    }
    track.resize(size_t(count), missing);
    for (size_t k = 0; k + 1 < keys.size(); ++k)
    {
        const Key<T>&a = keys[k], &b = keys[k + 1];
        for (int frame = a.Frame; frame < b.Frame; ++frame)
        {
            const float part = float(frame - a.Frame) / float(b.Frame - a.Frame);
            track[size_t(frame)] = a.Value * (1 - part) + b.Value * part;
        }
    }
    const Key<T>&first = keys.front(), &last = keys.back();
    track[size_t(last.Frame)] = last.Value;
    Extend(track, {first.Frame, last.Frame, -1}, controller.Before, first.Value - last.Value);
    Extend(track, {last.Frame, first.Frame, 1}, controller.After, last.Value - first.Value);
}

void BakeControllers(const NodeControllers& found, KeyTracks& tracks, Twins twins)
{
    Bake(tracks.Alpha, found.Alpha, tracks.Count, 1.f);
    Bake(tracks.Scale, found.Scale, tracks.Count, {1, 1, 1});
    Bake(tracks.U, found.U, tracks.Count, 0.f);
    Bake(tracks.V, found.V, tracks.Count, 0.f);
    for (const auto& [number, controller] : found.Vertices)
    {
        const bool known = kvt::Find(tracks.Vertices, number, &VertexTrack::Number) != nullptr;
        const bool byNumber = twins == Twins::First; // the other player finds its corners by their places
        if (byNumber && number < 0)
        {
            LogOutOfRange(L"NumberVertexMax", twins);
        }
        if (controller.Keys.empty() || (byNumber && (number < 0 || known)))
        {
            continue;
        }
        const auto [first, last] = std::minmax(controller.Keys.front().Frame, controller.Keys.back().Frame);
        VertexTrack track{number, first, last, {}};
        Bake(track.Places, controller, tracks.Count, {});
        tracks.Vertices.push_back(std::move(track));
    }
}

void ReadSamples(const TiXmlElement* node, KeyTracks& tracks)
{
    for (const TiXmlElement* sample : kvt::ElementsUpper(kvt::FirstChildElementUpper(node, "Samples"), "S"))
    {
        std::wstring text;
        if (!kvt::Read(sample, "v", text))
        {
            continue;
        }
        // Four rows: the three axes and the place.
        std::vector<std::wstring> words;
        SplitString(text, L" ", words);
        tracks.Direction.push_back(VectorAt(words, 3));
        tracks.Up.push_back(VectorAt(words, 6));
        tracks.Position.push_back(VectorAt(words, 9));
    }
    tracks.Count = int(tracks.Position.size());
    tracks.Duration = float(std::max(tracks.Count - 1, 0)) / float(tracks.FrameRate);
}

const TiXmlElement* FindNode(const TiXmlElement* root, const std::wstring& name)
{
    for (const TiXmlElement* node : kvt::ElementsUpper(root, "Node"))
    {
        if (kvt::ValueUnicode(kvt::FindUpper(node, "name")) == name)
        {
            return node;
        }
    }
    return nullptr;
}

}

bool ReadXaf(const std::wstring& file, const std::wstring& node, KeyTracks& tracks, Twins twins)
{
    tracks = {};
    tracks.Duration = 0;
    TiXmlDocument document;
    if (!kvt::LoadXml(document, file))
    {
        return false;
    }
    const TiXmlElement* root = kvt::FirstChildElementUpper(&document, "MaxAnimation");
    const TiXmlElement* info = kvt::FirstChildElementUpper(root, "SceneInfo");
    int frameRate = 0, ticksPerFrame = 0;
    kvt::Read(info, "frameRate", frameRate);
    kvt::Read(info, "ticksPerFrame", ticksPerFrame);
    tracks.FrameRate = frameRate > 0 ? frameRate : tracks.FrameRate;
    tracks.TicksPerFrame = ticksPerFrame > 0 ? ticksPerFrame : tracks.TicksPerFrame;

    const TiXmlElement* element = FindNode(root, node);
    ReadSamples(element, tracks);
    if (tracks.Count == 0)
    {
        return true;
    }
    BakeControllers(ReadControllers(element, tracks, twins), tracks, twins);

    std::wstring parent;
    kvt::Read(element, "parentNode", parent);
    const size_t shortest = twins == Twins::Last ? 2 : 1; // of a name that counts
    if (parent.size() >= shortest && parent != L"Scene Root")
    {
        BakeControllers(ReadControllers(FindNode(root, parent), tracks, twins), tracks, twins);
    }
    return true;
}

void KeyframeClock::Start(int state)
{
    State = state;
    Time = 0;
}

void KeyframeClock::ToEnd()
{
    State = Held;
    Time = Duration;
}

bool KeyframeClock::Step(float dt)
{
    if (State == Idle || State == Held)
    {
        return false;
    }
    Time += Speed * dt;
    if (Time < Duration)
    {
        return true;
    }
    switch (State)
    {
    case OnceAndHold:
        ToEnd();
        break;
    case Loop:
    case LoopBack:
        Time = Duration > 0 ? std::fmod(Time, Duration) : 0;
        break;
    default:
        Start(Idle);
    }
    return true;
}

bool KeyframeClock::GetFrames(const KeyTracks& tracks, int& a, int& b, float& weight) const
{
    const float last = float(tracks.Count - 1);
    if (tracks.Count == 1)
    {
        a = b = 0;
        weight = 0;
        return true;
    }
    // The end itself lies between the last two frames, not behind them.
    const float frame = Time * float(tracks.FrameRate);
    const float first = std::trunc(frame - 0.001f);
    if (!(first >= 0 && first + 1 <= last))
    {
        return false;
    }
    const bool back = State == Back || State == LoopBack;
    a = back ? int(last - first) : int(first);
    b = back ? a - 1 : a + 1;
    weight = frame - first;
    return true;
}
