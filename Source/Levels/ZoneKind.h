#pragma once

#include <string>
#include <string_view>

enum class ECursorKind;

// What a zone is to the player.
enum class EZoneKind
{
    None,
    Find,       // a thing to take
    Free,       // something in the way, to clear
    Push,       // a place for an item
    HogPush,    // a place for a thing of the panel's list
    SceneFind,  // a thing that is carried within its scene
    ScenePush,  // its place
    Mouse,      // answers to a click; hints show it last
    Click,      // answers to a click; hints pass over it
    Lupa,       // the same under the magnifier
    Collection, // a collectible
    Morph,      // a fidget
    Hog,        // the way into a hidden-object scene; in pieces: the things of its word list
    Hog2,       // the things of a list of pictures
    Region,     // opens a close-up
    Portal,     // the way to another scene
    Hint        // is only there to be hinted at
};

// One row of the table of kinds.
struct SZoneKind
{
    enum EClick // what a click on a simple zone does
    {
        Takes,        // nothing more is needed
        UsesItem,     // an item that it accepts
        UsesNamesake, // the thing of its own name
        Carries,
        LeadsOn // the story opens what lies behind it
    };
    enum ETrait : unsigned
    {
        Simple = 1,  // may have one hit mesh
        Complex = 2, // may have one for each piece
        Sparkles = 4,
        Counted = 8 // by the story's counter of things left to do
    };

    EZoneKind Kind;
    std::wstring Word;  // in files, saves and the names of lists
    ECursorKind Cursor; // plain: it leaves the cursor as it is
    EClick OnClick;
    unsigned Traits;

    bool Has(ETrait trait) const { return Traits & trait; }
    bool TakesItems() const { return OnClick == UsesItem || OnClick == UsesNamesake; }
};

const SZoneKind& Describe(EZoneKind kind);
const std::wstring& ToWord(EZoneKind kind);   // empty for None
EZoneKind ToZoneKind(std::wstring_view word); // as scripts write it: exactly. None: they also keep plain values
EZoneKind ReadZoneKind(const std::wstring& word, SZoneKind::ETrait trait); // of a scene's file: in any case
