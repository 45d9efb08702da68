#include <fmt/format.h>

#include "engine/cipher/cipher.h"
#include "engine/text/bytes.h"
#include "engine/text/strings.h"
#include "server/services/service_routes.h"

namespace {

constexpr std::string_view SyncedFolders[] = {"RealName", "RealNameVacation"};

struct ServedManifest {
    struct Entry {
        std::string path, md5;
        RECORD(Entry, path, md5)
    };
    std::vector<Entry> files;
    RECORD(ServedManifest, files)
};

std::string UpperCaseMd5(std::string_view bytes) { return Miscs::ToUpper(Miscs::ToHex(Md5(bytes))); }

std::optional<std::string> FileOfFolder(const ServerContent& content, std::string_view folder, std::string_view name) {
    const std::string prefix = fmt::format("folders/{}/", folder);
    ServedManifest manifest;
    for (const auto& [path, bytes] : content.AllFiles()) {
        if (!path.starts_with(prefix)) continue;
        if (path.substr(prefix.size()) == name) return bytes;
        manifest.files.push_back({path.substr(prefix.size()), UpperCaseMd5(bytes)});
    }
    return name == "manifest.json" ? std::optional(WriteJson(manifest)) : std::nullopt;
}

// Ignores what precedes the folder's name in the path.
std::optional<std::string> FileAtPath(const ServerContent& content, std::string_view path) {
    for (const std::string_view folder : SyncedFolders) {
        const size_t place = path.find(fmt::format("/{}/", folder));
        if (place != path.npos) return FileOfFolder(content, folder, path.substr(place + folder.size() + 2));
    }
    return std::nullopt;
}

HttpAnswer ServeFile(ServerCall& call) {
    std::optional<std::string> file = FileAtPath(call.site.content, call.request.path);
    if (!file) return HttpAnswer::Text("no such file", 404);
    if (call.request.headers["if-none-match"] == UpperCaseMd5(*file)) return {304};  // A game sends it without quotes.
    return {200, "application/octet-stream", std::move(*file)};
}

}  // namespace

void AddFileRoutes(Routes& routes) {
    routes.Plain(HttpMethod::Get, "/game/", ServeFile);
    routes.Plain(HttpMethod::Get, "/game-test/", ServeFile);

    // Discards the logs, because anybody may post here.
    routes.Plain(HttpMethod::Post, "/logs", [](ServerCall&) { return HttpAnswer::Json(R"({"err":0})"); });
}
