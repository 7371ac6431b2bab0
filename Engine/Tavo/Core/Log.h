#pragma once

#include "Tavo/Core/Text.h"

#include <filesystem>
#include <source_location>
#include <string>
#include <vector>

// The program's log: three HTML files for players' reports and for our own eyes. One call is one entry with time,
// kind, text, source file and line. An entry equal to the one before it only raises that one's count, so a failure
// that repeats every frame fills no disk.
namespace kvtcore {

enum class ELog
{
    Main,  // log.html
    Sound, // soundlog.html
    Video  // videolog.html
};

enum class ELogKind
{
    Info,
    Warning,
    Error
};

// A format together with the line that logs it.
struct SLogText
{
    SLogText(const wchar_t* format, std::source_location where = std::source_location::current())
        : Format(format), Where(where)
    {}
    const wchar_t* Format;
    std::source_location Where;
};

void OpenLogs(const std::filesystem::path& folder); // entries made earlier are kept and written then
void CloseLogs();
void AddLogEntry(ELog log, ELogKind kind, const std::wstring& text, const std::source_location& where);

template <class... A> void LogError(ELog log, SLogText text, const A&... a)
{
    AddLogEntry(log, ELogKind::Error, kvt::Format(text.Format, a...), text.Where);
}
template <class... A> void LogWarning(ELog log, SLogText text, const A&... a)
{
    AddLogEntry(log, ELogKind::Warning, kvt::Format(text.Format, a...), text.Where);
}
template <class... A> void LogInfo(ELog log, SLogText text, const A&... a)
{
    AddLogEntry(log, ELogKind::Info, kvt::Format(text.Format, a...), text.Where);
}
template <class... A> void LogError(SLogText text, const A&... a)
{
    LogError(ELog::Main, text, a...);
}
template <class... A> void LogWarning(SLogText text, const A&... a)
{
    LogWarning(ELog::Main, text, a...);
}
template <class... A> void LogInfo(SLogText text, const A&... a)
{
    LogInfo(ELog::Main, text, a...);
}

// For tests: while it lives, entries go to its list instead of the files. Captures may be nested.
class CLogCapture
{
public:
    struct SEntry
    {
        ELog Log;
        ELogKind Kind;
        std::wstring Text;
        int Count; // how often in a row
    };

    CLogCapture();
    ~CLogCapture();
    CLogCapture(const CLogCapture&) = delete;
    CLogCapture& operator=(const CLogCapture&) = delete;

    const std::vector<SEntry>& GetEntries() const { return Entries; }
    int CountProblems() const;                   // warnings and errors
    bool Contains(std::wstring_view part) const; // in the text of some entry
    void Clear() { Entries.clear(); }

private:
    friend void AddLogEntry(ELog, ELogKind, const std::wstring&, const std::source_location&);
    std::vector<SEntry> Entries;
    CLogCapture* Outer;
};

}
