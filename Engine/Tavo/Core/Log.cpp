#include "Tavo/Core/Log.h"

#include "Tavo/Core/System.h"

#include <algorithm>
#include <array>
#include <cstdio>
#include <ctime>
#include <memory>
#include <mutex>

namespace kvtcore {
namespace {

constexpr const char* FileNames[] = {"log.html", "soundlog.html", "videolog.html"};
constexpr const char* KindNames[] = {"info", "warning", "error"};
constexpr const char* Head = "<!DOCTYPE html><meta charset=\"utf-8\"><title>Log</title>\n"
                             "<style>td{padding:0 8px;vertical-align:top;font-family:monospace;white-space:pre-wrap}"
                             ".warning{background:#fff0c0}.error{background:#ffd0d0}</style>\n<table>\n";

struct SCloser
{
    void operator()(std::FILE* file) const { std::fclose(file); }
};

struct SLogEntry
{
    ELogKind Kind;
    std::wstring Text;
    std::source_location Where;
    std::time_t Time;
    int Count;

    bool IsLike(const SLogEntry& other) const
    {
        return Kind == other.Kind && Text == other.Text && Where.line() == other.Where.line() &&
               std::string_view(Where.file_name()) == other.Where.file_name();
    }
};

std::string Escape(const std::wstring& text)
{
    std::string escaped;
    for (const char c : kvt::ToUtf8(text))
    {
        switch (c)
        {
        case '<':
            escaped += "&lt;";
            break;
        case '>':
            escaped += "&gt;";
            break;
        case '&':
            escaped += "&amp;";
            break;
        default:
            escaped += c;
        }
    }
    return escaped;
}

// One of the three files. Its last entry stands at the end of the file and is written anew when its count rises.
class CLogFile
{
public:
    void Open(const std::filesystem::path& path)
    {
        Close();
        File.reset(kvt::OpenFile(path, "wb"));
        if (!File)
        {
            std::fprintf(stderr, "No log: %s cannot be written\n", path.string().c_str());
            return;
        }
        std::fputs(Head, File.get());
        for (const SLogEntry& entry : Early)
        {
            Write(entry);
        }
        Early.clear();
    }

    void Close()
    {
        File.reset();
        Last = {};
    }

    void Add(SLogEntry entry)
    {
        const bool again = Last.Count > 0 && entry.IsLike(Last);
        entry.Count = again ? Last.Count + 1 : 1;
        Last = entry;
        if (File)
        {
            if (again)
            {
                std::fseek(File.get(), LastStart, SEEK_SET);
            }
            Write(entry);
        }
        else if (again)
        {
            Early.back() = entry;
        }
        else
        {
            Early.push_back(entry);
        }
    }

private:
    void Write(const SLogEntry& entry)
    {
        LastStart = std::ftell(File.get());
        char time[16];
        std::strftime(time, sizeof time, "%H:%M:%S", std::localtime(&entry.Time));
        const std::string source = std::filesystem::path(entry.Where.file_name()).filename().string();
        const char* kind = KindNames[int(entry.Kind)];
        std::fprintf(File.get(), "<tr class=%s><td>%s<td>%s<td>%s<td>%s:%u<td>", kind, time, kind,
                     Escape(entry.Text).c_str(), source.c_str(), unsigned(entry.Where.line()));
        if (entry.Count > 1)
        {
            std::fprintf(File.get(), "%d times", entry.Count);
        }
        std::fputs("\n", File.get());
        std::fflush(File.get()); // a crash must not take the last words with it
    }

    std::unique_ptr<std::FILE, SCloser> File;
    std::vector<SLogEntry> Early; // made while there is no file
    SLogEntry Last{};
    long LastStart = 0;
};

std::array<CLogFile, 3> Files;
CLogCapture* Capture = nullptr;
std::mutex Adding; // a save that fails says so from its own thread

}

void OpenLogs(const std::filesystem::path& folder)
{
    for (size_t i = 0; i < Files.size(); ++i)
    {
        Files[i].Open(folder / FileNames[i]);
    }
}

void CloseLogs()
{
    for (CLogFile& file : Files)
    {
        file.Close();
    }
}

void AddLogEntry(ELog log, ELogKind kind, const std::wstring& text, const std::source_location& where)
{
    const std::lock_guard lock(Adding);
    if (!Capture)
    {
        Files[size_t(log)].Add({kind, text, where, std::time(nullptr), 1});
        return;
    }
    std::vector<CLogCapture::SEntry>& entries = Capture->Entries;
    if (!entries.empty() && entries.back().Log == log && entries.back().Kind == kind && entries.back().Text == text)
    {
        ++entries.back().Count;
        return;
    }
    entries.push_back({log, kind, text, 1});
}

CLogCapture::CLogCapture() : Outer(Capture)
{
    Capture = this;
}

CLogCapture::~CLogCapture()
{
    Capture = Outer;
}

int CLogCapture::CountProblems() const
{
    return int(std::ranges::count_if(Entries, [](const SEntry& entry) { return entry.Kind != ELogKind::Info; }));
}

bool CLogCapture::Contains(std::wstring_view part) const
{
    return std::ranges::any_of(Entries,
                               [part](const SEntry& entry) { return entry.Text.find(part) != std::wstring::npos; });
}

}
