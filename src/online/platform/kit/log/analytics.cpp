#include "online/platform/kit/log/analytics.h"

#include <fmt/format.h>

#include <utility>

#include "engine/base/log.h"
#include "engine/files/files.h"
#include "engine/files/folders.h"
#include "engine/time/wall_clock.h"

namespace {

constexpr uintmax_t FullFile = 1 << 20;

void AppendAnalytics(const std::filesystem::path& file, const std::string& lines) {
    std::error_code absent;
    const uintmax_t size = std::filesystem::file_size(file, absent);
    if (!absent && size + lines.size() > FullFile) {
        std::filesystem::path older = file;
        std::filesystem::rename(file, older += ".1");
    }
    AppendLine(file, lines, FileAccess::OwnerOnly);
}

}  // namespace

Analytics::Analytics(Scope& app)
    : _workers(app.Need<Workers>()),
      _clock(app.Get<WallClock>()),
      _file(app.Need<Folders>().persistent / "Analytics/events.jsonl") {}

// Writes the last lines. If a write is still running, this one follows it.
Analytics::~Analytics() {
    if (_tracksApp) Track("app_end");
    if (!_lines.empty()) _workers.RunLong(AppendAnalytics, _file, std::move(_lines));
}

void Analytics::TrackApp(bool isFirstStart) {
    if (isFirstStart) Track("app_install");
    Track("app_start");
    _tracksApp = true;
}

void Analytics::TrackJson(std::string_view event, std::string_view properties) {
    Keep(event, Join(WriteJson(_superProperties, PlainJson), properties));
}

std::string Analytics::Join(std::string_view object, std::string_view other) {
    object = object.substr(0, object.rfind('}'));
    other = other.substr(other.find('{') + 1);
    const bool needsComma = object != "{" && other != "}";
    return fmt::format("{}{}{}", object, needsComma ? "," : "", other);
}

void Analytics::KeepProperty(std::string_view kind, const std::string& name, std::string value) {
    OrderedMap<std::string, RawJson> property;
    property[name] = {std::move(value)};
    Keep(kind, WriteJson(property, PlainJson));
}

void Analytics::Keep(std::string_view kind, std::string_view object) {
    if (!_lines.empty()) _lines += '\n';
    _lines += fmt::format(R"({{"time":{},"event":{},"properties":{}}})", _clock.UtcNow().UnixSeconds(),
                          WriteJson(std::string(kind), PlainJson), object);
    if (!_writing) WriteLines();
}

Task<> Analytics::WriteLines() {
    _writing = true;
    while (!_lines.empty()) {
        const Task<> written = _workers.RunLong(AppendAnalytics, _file, std::exchange(_lines, ""));
        try {
            co_await written;
        } catch (const std::exception& error) {
            LogWarning("The analytics are not kept: {}", error.what());
        }
    }
    _writing = false;
}
