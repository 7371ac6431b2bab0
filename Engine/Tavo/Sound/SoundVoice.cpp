#include "Tavo/Sound/SoundVoice.h"

#include "Tavo/Sound/MediaReader.h"
#include "Tavo/Sound/SoundStore.h"

#include <AL/al.h>
#include <AL/alext.h>

namespace kvtgame {

namespace {

constexpr size_t BufferSize = CMediaReader::Rate / 4 * 2; // a quarter of a second of both sides

ALint GetInteger(ALuint source, ALenum what)
{
    ALint value = 0;
    alGetSourcei(source, what, &value);
    return value;
}

}

CSoundVoice::CSoundVoice(std::unique_ptr<CSoundSamples> samples, bool loop) : Samples(std::move(samples)), Loop(loop)
{
    Open();
}

CSoundVoice::~CSoundVoice()
{
    Close();
}

void CSoundVoice::Open()
{
    alGetError();
    alGenSources(1, &Source);
    if (alGetError() != AL_NO_ERROR)
    {
        Source = 0;
        return;
    }
    // Stereo as it is, not as two loudspeakers in a room. Debian 12's OpenAL would be silent then on mono headsets.
    alSourcei(Source, AL_DIRECT_CHANNELS_SOFT, alIsExtensionPresent("AL_SOFT_direct_channels_remix"));
    alGenBuffers(BufferCount, Buffers.data());
    Free.assign(Buffers.begin(), Buffers.end());
    Refill();
}

void CSoundVoice::Close()
{
    if (!Source)
    {
        return;
    }
    const int64_t unheard = Waiting - GetInteger(Source, AL_SAMPLE_OFFSET);
    Heard += Waiting - int64_t(Samples->GoBack(size_t(unheard) * 2) / 2);
    Waiting = 0;
    AtEnd = Running = false;
    alSourceStop(Source);
    alSourcei(Source, AL_BUFFER, 0);
    alDeleteSources(1, &Source);
    alDeleteBuffers(BufferCount, Buffers.data());
    Source = 0;
}

void CSoundVoice::Update()
{
    if (!Source)
    {
        return;
    }
    // It also stops by itself when a frame took longer than the samples in hand. The card plays on meanwhile, so this
    // is asked first: a sound that ended after TakeBack would play its last buffer once more.
    const bool stopped = GetInteger(Source, AL_SOURCE_STATE) != AL_PLAYING;
    TakeBack();
    Refill();
    if (Running && stopped && !IsOver())
    {
        alSourcePlay(Source);
    }
}

void CSoundVoice::Run(bool run)
{
    if (!Source || run == Running)
    {
        return;
    }
    Running = run;
    run ? alSourcePlay(Source) : alSourcePause(Source);
}

void CSoundVoice::SetVolume(float volume)
{
    if (Source)
    {
        alSourcef(Source, AL_GAIN, volume);
    }
}

bool CSoundVoice::IsOver() const
{
    return !Source || (AtEnd && Free.size() == Buffers.size());
}

float CSoundVoice::GetTime() const
{
    // Counted from the first buffer that was not taken back; a stopped source says 0.
    const int64_t heard = Heard + (Source ? GetInteger(Source, AL_SAMPLE_OFFSET) : 0);
    return float(double(heard) / CMediaReader::Rate);
}

void CSoundVoice::TakeBack()
{
    for (ALint count = GetInteger(Source, AL_BUFFERS_PROCESSED); count > 0; --count)
    {
        ALuint buffer = 0;
        ALint bytes = 0;
        alSourceUnqueueBuffers(Source, 1, &buffer);
        alGetBufferi(buffer, AL_SIZE, &bytes);
        const int pairs = bytes / int(2 * sizeof(int16_t));
        Heard += pairs;
        Waiting -= pairs;
        Free.push_back(buffer);
    }
}

void CSoundVoice::Refill()
{
    std::array<int16_t, BufferSize> samples;
    while (!AtEnd && !Free.empty())
    {
        const size_t count = Fill(samples);
        AtEnd = count < BufferSize;
        if (count > 0)
        {
            alBufferData(Free.back(), AL_FORMAT_STEREO16, samples.data(), ALsizei(count * sizeof(int16_t)),
                         CMediaReader::Rate);
            alSourceQueueBuffers(Source, 1, &Free.back());
            Waiting += int64_t(count / 2);
            Free.pop_back();
        }
    }
}

size_t CSoundVoice::Fill(std::span<int16_t> samples)
{
    size_t count = Samples->Read(samples);
    while (Loop && count < samples.size() && Samples->Rewind())
    {
        const size_t more = Samples->Read(samples.subspan(count));
        if (more == 0)
        {
            break; // a file without sound
        }
        count += more;
    }
    return count;
}

}
