#pragma once

// What a scene adds to its entries while it is on show: fades of single objects, sparkles over what is worth a look,
// and the light on what lies under the cursor. The scene keeps the records and steps them once a frame.

enum class EFade
{
    In,
    Out
};

struct SAlphaFade
{
    int Entry = -1;
    EFade Direction = EFade::In;
    float Time = 0, Duration = 0; // seconds
};

struct SZoneSparkle
{
    enum EState
    {
        Idle,
        Waiting,
        Shown
    };
    enum EKind
    {
        VaryingTime,
        FixedTime
    };

    int Entry = -1;
    EKind Kind = VaryingTime;
    EState State = Idle;
    int EmiterId = -1;
    float Timer = 0; // seconds
};

struct SZoneHighlight
{
    enum EState
    {
        Hidden,
        Appearing,
        Shown,
        Disappearing,
        Ending // its zone is done
    };

    int HlTarget = -1, HlEntry = -1; // the zone's entry, the highlight's entry
    EState HlState = Hidden;
    float HlProgress = 0, HlVisibility = 0; // of appearing: 0 to 1, and as it looks
    float HlPulse = 0, HlPulseValue = 0;    // likewise
    float HlAlpha = 1;                      // of the scene
    bool HlWanted = false;                  // in this frame
    bool HlRising = true;
    int HlPulsesLeft = 0;

    void Update(float dt);
    void Pulse(float dt);
};
