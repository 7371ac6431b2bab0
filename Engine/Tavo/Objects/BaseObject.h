#pragma once

#include "Tavo/Core/Result.h"

#include <cstdint>
#include <memory>
#include <string>

class TiXmlElement;

namespace kvtgame {

class CMouseCursor;

// Everything that lives through frames: scenes, cut-scenes, models, effects, widgets. The owner loads it, updates and
// draws it once a frame and releases it; nothing calls these on its own, except a form those of its widgets.
// Overriding one Load hides the other: write `using` for it.
class CBaseObject
{
public:
    CBaseObject() = default;
    virtual ~CBaseObject();

    void SetName(const std::wstring& name) { Name = name; }
    const std::wstring& GetName() const { return Name; }

    virtual int Load(unsigned flags); // device resources now; 1
    virtual int32_t Load(const TiXmlElement* properties, const std::wstring& modelFile, unsigned flags);
    virtual int UnLoad(unsigned flags); // 1
    virtual int Update(float dt, CMouseCursor* cursor);
    virtual int Render();
    virtual void Release();     // frees all it owns; may be called before a load, and twice
    virtual int ReInit();       // after a change of display mode; negative = failed
    virtual int ReInitLayout(); // after a change of the view's size
    virtual void ReLoadTexts(); // after a change of language
    virtual bool PreUpdate();   // when the player has changed between mouse and finger

    virtual void Pause();
    virtual void UnPause();
    virtual void Stop(int mode);

    virtual void SetVisible(bool visible);
    virtual bool GetVisible() const;
    virtual void SetAlpha(float alpha);
    virtual float GetAlpha() const;

protected:
    CBaseObject(const CBaseObject&) = default;
    CBaseObject& operator=(const CBaseObject&) = default;

private:
    template <class T> friend class Borrowed;

    // Ends with the object and tells its borrowers so. A copy is another object with a life of its own.
    class CLife
    {
    public:
        CLife() = default;
        CLife(const CLife&) {}
        CLife& operator=(const CLife&) { return *this; }
        std::weak_ptr<const void> Watch() const;

    private:
        mutable std::shared_ptr<const void> Token; // made for the first borrower
    };

    std::wstring Name;
    float Alpha = 1;
    bool Visible = true;
    CLife Life;
};

}
