#include "Tavo/Video/FilmTrack.h"

#include <algorithm>

namespace kvtgame {

namespace {

constexpr int MaxPictures = 5; // in one frame: catching up in one go would make the next frames late as well

}

bool CFilmTrack::Open(const std::wstring& file)
{
    if (!Reader.OpenFilm(file))
    {
        return false;
    }
    Decode(); // the first picture takes the longest, so it is ready before the film begins
    return true;
}

bool CFilmTrack::Rewind()
{
    if (!Begun)
    {
        return true;
    }
    Step = LongestStep;
    Decoded = AtEnd = Begun = false;
    return Reader.Rewind();
}

bool CFilmTrack::Advance(double time)
{
    Begun = true;
    bool changed = false;
    for (int i = 0; i < MaxPictures && (Decoded || Decode()) && Reader.GetPictureTime() <= time; ++i)
    {
        changed = Reader.GetPicture(Pixels);
        Decoded = false;
        // Decoding a picture and working out its colours cost about the same: the next one waits for the next frame.
        if (time < Reader.GetPictureTime() + Step)
        {
            break;
        }
    }
    return changed;
}

bool CFilmTrack::Decode()
{
    const double before = Reader.GetPictureTime();
    Decoded = !AtEnd && Reader.NextPicture();
    AtEnd = !Decoded;
    if (Decoded && Reader.GetPictureTime() > before)
    {
        Step = std::min(Step, Reader.GetPictureTime() - before);
    }
    return Decoded;
}

bool CFilmTrack::IsOver(double time) const
{
    return AtEnd && time >= std::max(Reader.GetPictureTime() + Step, double(Reader.GetLength()));
}

}
