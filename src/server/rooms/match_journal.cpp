#include "server/rooms/match_journal.h"

#include <fmt/format.h>
#include <zlib.h>

#include <algorithm>
#include <fstream>
#include <stdexcept>
#include <utility>

#include "engine/base/log.h"
#include "engine/files/files.h"
#include "engine/record/wire_json.h"

namespace {

constexpr size_t Largest = 64 << 20;  // In bytes. Players must not fill the server's disk.

constexpr auto LacksEnd = ".unfinished";  // The file's extension while the disk refuses the latest events.

constexpr JsonDialect JournalJson{.foreign = true, .base64Bytes = true, .leavesOutAbsent = true};

// Each line begins with this checksum.
std::string ChecksumOf(std::string_view event) {
    return fmt::format("{:08x} ", crc32(0, reinterpret_cast<const Bytef*>(event.data()), uInt(event.size())));
}

MatchEvent ReadLine(std::string_view line) {
    const size_t begin = std::min(ChecksumOf("").size(), line.size());
    const std::string_view written = line.substr(begin);
    if (line.substr(0, begin) != ChecksumOf(written)) throw std::runtime_error("it is damaged");
    MatchEvent event;
    ReadJson(written, event, JournalJson);
    return event;
}

}  // namespace

MatchJournal::~MatchJournal() { Add({.machineRun = ""}); }

void MatchJournal::Add(const MatchEvent& event) {
    const std::lock_guard lock(_mutex);
    if (_file.empty()) return;
    const std::string written = WriteJson(event, JournalJson);
    const bool isFirst = _unwritten.empty();
    if (!isFirst) _unwritten += '\n';
    _unwritten += ChecksumOf(written) + written;
    _size += written.size();
    if (_size >= Largest) {
        LogWarning("A match will not outlive this server: its journal is too long");
        return RemoveFile();
    }
    Write(isFirst);
}

void MatchJournal::Retry() {
    const std::lock_guard lock(_mutex);
    if (!_file.empty() && !_unwritten.empty()) Write(false);
}

void MatchJournal::Write(bool isFirstTry) {
    try {
        AppendLine(_file, _unwritten);
        _unwritten.clear();
        SetExtension("");
    } catch (const std::filesystem::filesystem_error& error) {
        if (isFirstTry)
            LogWarning("Until the disk works again, a match will not outlive this server: {}", error.what());
        // The extension tells a restarted server that the journal lacks its last lines.
        if (SetExtension(LacksEnd) == std::errc::no_space_on_device) {
            LogWarning("A match will not outlive this server: the disk is too full to rename its journal");
            RemoveFile();
        }
    }
}

void MatchJournal::Delete() {
    const std::lock_guard lock(_mutex);
    RemoveFile();
}

void MatchJournal::RemoveFile() {
    std::error_code ignored;
    std::filesystem::remove(std::exchange(_file, {}), ignored);
}

std::error_code MatchJournal::SetExtension(const char* extension) {
    std::filesystem::path renamed = _file;
    renamed.replace_extension(extension);
    std::error_code failed;
    if (renamed != _file) std::filesystem::rename(_file, renamed, failed);
    if (!failed) _file = renamed;
    return failed;
}

void MatchJournal::Read(const std::filesystem::path& file, const std::function<void(MatchEvent)>& take) {
    if (file.extension() == LacksEnd) throw std::runtime_error("the disk has refused its last lines");
    const std::string lines = ReadFile(file).value_or("");
    std::string machineRun;
    for (size_t begin = 0; begin < lines.size();) {
        const size_t end = lines.find('\n', begin);
        if (end == lines.npos) {  // The server was killed while writing this event, before any member knew of it.
            std::filesystem::resize_file(file, begin);
            break;
        }
        MatchEvent event = ReadLine(std::string_view(lines).substr(begin, end - begin));
        if (event.machineRun) machineRun = *event.machineRun;
        take(std::move(event));
        begin = end + 1;
    }
    if (!machineRun.empty() && machineRun != CurrentMachineRun())
        throw std::runtime_error("the machine has ended before its server, so the last lines may be missing");
}

std::string MatchJournal::CurrentMachineRun() {
    std::string id;
    std::getline(std::ifstream("/proc/sys/kernel/random/boot_id"), id);
    return id.empty() ? "unknown" : id;
}
