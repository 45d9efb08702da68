
#include "engine/cipher/cipher.h"
#include "engine/files/files.h"
#include "engine/files/zip_archive.h"
#include "engine/text/bytes.h"
#include "online/services/start_messages.h"
#include "server/services/service_routes.h"
#include "sim/data/server_dynamic_config.h"

namespace {

struct GameConfiguration {
    ServerDynamicConfig Dynamic;
    RECORD(GameConfiguration, Dynamic)
};

// Serves the file as a zip archive. The address in the result contains no host.
CdnFileConfig ServeArchive(Routes& routes, const std::filesystem::path& file) {
    const std::optional<std::string> content = ReadFile(file);
    if (!content) throw std::runtime_error("there is no " + file.string());
    const std::string archive = ZipOfFile(file.filename(), *content), name = file.stem().string() + ".zip";
    const std::string path = "/game-data/" + name;
    routes.Plain(HttpMethod::Get, path, [archive](ServerCall&) { return HttpAnswer{200, "application/zip", archive}; });
    return {.cdn = path, .md5 = Miscs::ToHex(Md5(archive)), .originName = name, .size = int(archive.size())};
}

}  // namespace

void AddGameDataRoutes(Routes& routes, std::span<const std::filesystem::path> files) {
    std::vector<CdnFileConfig> served;
    for (const std::filesystem::path& file : files) served.push_back(ServeArchive(routes, file));
    routes.Open(ConfiguratorApi::Configurations, [served](ServerCall& call) {
        std::vector<CdnFileConfig> listed = served;
        for (CdnFileConfig& file : listed) file.cdn = call.Origin() + file.cdn;
        const GameConfiguration configuration{{.configFileList = std::move(listed)}};
        return ConfigurationInfo{.Configurations = WriteJson(configuration, PlainJson)};
    });
}
