#include "Tavo/Sound/MediaReader.h"

#include "Tavo/Core/FileSystem.h"
#include "Tavo/Core/Log.h"

#include <algorithm>
#include <numeric>
#include <string_view>
#include <unordered_set>
#include <utility>

extern "C" {
#include <libavcodec/avcodec.h>
#include <libavformat/avformat.h>
#include <libswresample/swresample.h>
#include <libswscale/swscale.h>
}

namespace kvtgame {

namespace {

constexpr int64_t MaxPixels = 4096 * 4096;

struct SFormatCloser
{
    void operator()(AVFormatContext* format) const { avformat_close_input(&format); }
};
struct SCodecCloser
{
    void operator()(AVCodecContext* codec) const { avcodec_free_context(&codec); }
};
struct SPacketCloser
{
    void operator()(AVPacket* packet) const { av_packet_free(&packet); }
};
struct SFrameCloser
{
    void operator()(AVFrame* frame) const { av_frame_free(&frame); }
};
struct SResamplerCloser
{
    void operator()(SwrContext* resampler) const { swr_free(&resampler); }
};
struct SScalerCloser
{
    void operator()(SwsContext* scaler) const { sws_freeContext(scaler); }
};

struct SSampleFormat
{
    int Format = -1, Rate = 0, Channels = 0;
    bool operator==(const SSampleFormat&) const = default;
};

// Only plain files in plain formats: no play lists, which could name other files or addresses.
AVFormatContext* OpenFormat(const std::filesystem::path& path)
{
    AVDictionary* options = nullptr;
    av_dict_set(&options, "format_whitelist", "ogg,mp3,wav,flac", 0);
    av_dict_set(&options, "protocol_whitelist", "file", 0);
    const std::u8string name = path.u8string();
    const std::string url = "file:" + std::string(name.begin(), name.end());
    AVFormatContext* format = nullptr;
    avformat_open_input(&format, url.c_str(), nullptr, &options); // leaves null when it fails
    av_dict_free(&options);
    return format;
}

// However often it is asked for.
void LogFileOnce(bool film, const wchar_t* text, const std::wstring& file)
{
    static std::unordered_set<std::wstring> logged;
    if (logged.insert(file).second)
    {
        kvtcore::LogError(film ? kvtcore::ELog::Video : kvtcore::ELog::Sound, text, file);
    }
}

}

struct CMediaReader::SFile
{
    std::unique_ptr<AVFormatContext, SFormatCloser> Format;
    std::unique_ptr<AVCodecContext, SCodecCloser> Codec;
    std::unique_ptr<AVPacket, SPacketCloser> Packet{av_packet_alloc()};
    std::unique_ptr<AVFrame, SFrameCloser> Frame{av_frame_alloc()};
    std::unique_ptr<SwrContext, SResamplerCloser> Resampler;
    std::unique_ptr<SwsContext, SScalerCloser> Scaler;
    SSampleFormat Resampled; // what the resampler takes: it may change within a damaged file
    AVStream* Stream = nullptr;
    int64_t FirstStamp = AV_NOPTS_VALUE; // of the first picture
    int64_t LastStamp = 0;               // of the piece that was read last
    bool Ended = false;
    std::vector<int16_t> Samples; // of the last frame, resampled
    size_t Used = 0;              // of these
    double PictureTime = 0;
    bool Damaged = false;

    bool Open(const std::filesystem::path& path, AVMediaType type)
    {
        Format.reset(OpenFormat(path));
        if (!Format || avformat_find_stream_info(Format.get(), nullptr) < 0)
        {
            return false;
        }
        const AVCodec* decoder = nullptr;
        const int index = av_find_best_stream(Format.get(), type, -1, -1, &decoder, 0);
        if (index < 0)
        {
            return false;
        }
        Stream = Format->streams[index];
        Codec.reset(avcodec_alloc_context3(decoder));
        if (!Codec || avcodec_parameters_to_context(Codec.get(), Stream->codecpar) < 0)
        {
            return false;
        }
        Codec->max_pixels = MaxPixels;
        return avcodec_open2(Codec.get(), decoder, nullptr) >= 0;
    }

    bool IsFilm() const { return Codec->codec_type == AVMEDIA_TYPE_VIDEO; }

    // A sound passes over its damaged parts. A film ends there, since all later pictures build on the lost one.
    bool NextFrame()
    {
        for (;;)
        {
            int result = avcodec_receive_frame(Codec.get(), Frame.get());
            if (result == AVERROR(EAGAIN))
            {
                result = Feed();
            }
            else if (result >= 0)
            {
                LastStamp = std::max(LastStamp, Frame->best_effort_timestamp); // a piece may have none
                return true;
            }
            const bool ended = result == AVERROR_EOF;
            const bool isNews = !std::exchange(Ended, ended);
            Damaged = Damaged || (ended ? isNews && IsCut() : result < 0);
            if (ended || (Damaged && IsFilm()))
            {
                return false;
            }
        }
    }

    // Asked once all is read, since it moves the place in the file. The decoders take a cut file for a short one.
    bool IsCut() const
    {
        if (std::string_view(Format->iformat->name) != "ogg")
        {
            constexpr double longestPiece = 0.5; // seconds
            return double(std::max<int64_t>(Stream->duration, 0) - LastStamp) * av_q2d(Stream->time_base) >
                   longestPiece;
        }
        // An Ogg file consists of pages: a head of 27 bytes, the sizes of its parts, and these. The last one is marked.
        constexpr int64_t longestPage = 27 + 255 + 255 * 255;
        constexpr size_t kindAt = 5, countAt = 26, headSize = 27;
        constexpr char last = 4;
        std::string tail(size_t(longestPage), '\0');
        avio_seek(Format->pb, std::max<int64_t>(0, avio_size(Format->pb) - longestPage), SEEK_SET);
        tail.resize(size_t(std::max(0, avio_read(Format->pb, reinterpret_cast<uint8_t*>(tail.data()), longestPage))));
        const std::string_view page = std::string_view(tail).substr(std::min(tail.rfind("OggS"), tail.size()));
        if (page.size() < headSize || !(page[kindAt] & last))
        {
            return true;
        }
        const std::string_view sizes = page.substr(headSize, uint8_t(page[countAt]));
        const auto add = [](size_t sum, char size) { return sum + uint8_t(size); };
        return page.size() < headSize + std::accumulate(sizes.begin(), sizes.end(), sizes.size(), add);
    }

    // Hands the decoder the next packet of our stream, or the end of the file.
    int Feed()
    {
        while (av_read_frame(Format.get(), Packet.get()) >= 0)
        {
            // An empty one means "the same picture again".
            const bool ours = Packet->stream_index == Stream->index && Packet->size > 0;
            const int result = ours ? avcodec_send_packet(Codec.get(), Packet.get()) : 0;
            av_packet_unref(Packet.get());
            if (ours)
            {
                return result;
            }
        }
        return avcodec_send_packet(Codec.get(), nullptr);
    }

    void SetPictureTime()
    {
        const int64_t stamp = Frame->best_effort_timestamp;
        if (stamp == AV_NOPTS_VALUE)
        {
            return; // shown together with the one before it
        }
        if (FirstStamp == AV_NOPTS_VALUE)
        {
            FirstStamp = stamp;
        }
        PictureTime = double(stamp - FirstStamp) * av_q2d(Stream->time_base);
    }

    bool StartResampler(const SSampleFormat& format)
    {
        AVChannelLayout stereo = AV_CHANNEL_LAYOUT_STEREO;
        SwrContext* resampler = nullptr;
        swr_alloc_set_opts2(&resampler, &stereo, AV_SAMPLE_FMT_S16, Rate, &Frame->ch_layout,
                            AVSampleFormat(Frame->format), Frame->sample_rate, 0, nullptr);
        static constexpr double BothSides[] = {1, 1}; // otherwise one channel comes 3 dB quieter from two sides
        if (resampler && format.Channels == 1)
        {
            swr_set_matrix(resampler, BothSides, 1);
        }
        Resampler.reset(resampler);
        Resampled = format;
        return resampler && swr_init(resampler) >= 0;
    }

    bool Resample()
    {
        constexpr int lowestRate = 4000; // a damaged file may claim 1, and its sound would fill the memory
        const SSampleFormat format{Frame->format, Frame->sample_rate, Frame->ch_layout.nb_channels};
        if (format.Rate < lowestRate || (format != Resampled && !StartResampler(format)))
        {
            Damaged = true;
            return false;
        }
        const int room = swr_get_out_samples(Resampler.get(), Frame->nb_samples);
        Samples.resize(size_t(std::max(room, 0)) * 2);
        uint8_t* to = reinterpret_cast<uint8_t*>(Samples.data());
        const int count = swr_convert(Resampler.get(), &to, room, const_cast<const uint8_t**>(Frame->extended_data),
                                      Frame->nb_samples);
        Samples.resize(size_t(std::max(count, 0)) * 2);
        Used = 0;
        return count >= 0;
    }
};

CMediaReader::CMediaReader() = default;
CMediaReader::~CMediaReader() = default;

bool CMediaReader::OpenSound(const std::wstring& file)
{
    return Open(file, false);
}

bool CMediaReader::OpenFilm(const std::wstring& file)
{
    return Open(file, true);
}

bool CMediaReader::Open(const std::wstring& file, bool film)
{
    [[maybe_unused]] static const bool quiet = (av_log_set_level(AV_LOG_QUIET), true); // we log by ourselves
    const kvtfile::CFileSystem* files = CGlobalFileSystemGetInstance2();
    const std::filesystem::path path = files ? files->Find(file) : std::filesystem::path();
    File.reset();
    auto opened = std::make_unique<SFile>();
    if (path.empty() || !opened->Open(path, film ? AVMEDIA_TYPE_VIDEO : AVMEDIA_TYPE_AUDIO))
    {
        LogFileOnce(film, path.empty() ? L"No file %s" : L"Damaged file %s", file);
        return false;
    }
    File = std::move(opened);
    Name = file;
    return true;
}

bool CMediaReader::Rewind()
{
    return File && Open(Name, File->IsFilm());
}

float CMediaReader::GetLength() const
{
    const int64_t length = File ? File->Format->duration : 0; // negative in a cut file
    return std::max(0.0f, float(length) / AV_TIME_BASE);
}

size_t CMediaReader::ReadSamples(std::span<int16_t> samples)
{
    size_t count = 0;
    while (File && count < samples.size())
    {
        if (File->Used == File->Samples.size() && !(File->NextFrame() && File->Resample()))
        {
            break;
        }
        const size_t part = std::min(samples.size() - count, File->Samples.size() - File->Used);
        std::copy_n(File->Samples.begin() + File->Used, part, samples.begin() + count);
        File->Used += part;
        count += part;
    }
    if (File && File->Damaged)
    {
        LogFileOnce(false, L"Sound %s has damaged parts", Name);
    }
    return count;
}

bool CMediaReader::NextPicture()
{
    if (!File || !File->NextFrame())
    {
        if (File && File->Damaged)
        {
            LogFileOnce(true, L"Film %s breaks off", Name);
        }
        return false;
    }
    File->SetPictureTime();
    return true;
}

double CMediaReader::GetPictureTime() const
{
    return File ? File->PictureTime : 0;
}

int CMediaReader::GetWidth() const
{
    return File ? File->Codec->width : 0;
}

int CMediaReader::GetHeight() const
{
    return File ? File->Codec->height : 0;
}

bool CMediaReader::GetPicture(std::vector<uint32_t>& argb)
{
    const AVFrame* frame = File ? File->Frame.get() : nullptr;
    if (!frame || !frame->data[0] || frame->width != GetWidth() || frame->height != GetHeight())
    {
        return false;
    }
    File->Scaler.reset(sws_getCachedContext(File->Scaler.release(), frame->width, frame->height,
                                            AVPixelFormat(frame->format), frame->width, frame->height, AV_PIX_FMT_RGB32,
                                            SWS_BILINEAR, nullptr, nullptr, nullptr));
    if (!File->Scaler)
    {
        return false;
    }
    // The converter works in blocks, and leaves out the last one of a row that has no room for all of it.
    constexpr size_t Block = 16; // pixels
    const size_t width = size_t(frame->width), height = size_t(frame->height);
    const size_t roomyWidth = (width + Block - 1) / Block * Block;
    argb.resize(roomyWidth * height);
    uint8_t* to[] = {reinterpret_cast<uint8_t*>(argb.data())};
    const int stride[] = {int(roomyWidth * sizeof(uint32_t))};
    const int rows = sws_scale(File->Scaler.get(), frame->data, frame->linesize, 0, frame->height, to, stride);
    for (size_t row = 1; row < height && roomyWidth != width; ++row)
    {
        std::copy_n(argb.begin() + row * roomyWidth, width, argb.begin() + row * width);
    }
    argb.resize(width * height);
    return rows == frame->height;
}

}
