/*
 * Loads a game configuration, with reading and parsing under one guard so that both kinds of
 * failure are reported alike.
 */
#include "online/services/config_manager.h"

#include <stdexcept>
#include <string>

#include "engine/base/guarded.h"
#include "engine/base/log.h"
#include "engine/files/files.h"
#include "online/platform/kit/storage/data_helper.h"
#include "online/platform/kit/storage/json_helper.h"

std::optional<GameConfig> ConfigManager::From(Scope& app, std::string_view src) {
    std::optional<GameConfig> config;
    Guarded("game config parse failed", [&] {
        const std::optional<std::string> json = ReadFile(app.Get<DataHelper>().ReadOnlyPath(src));
        // Turns a missing file into an exception, so it ends like damaged JSON: `config` is still
        // empty when the function returns.
        if (!json) throw std::runtime_error("there is no " + std::string(src));
        config = JsonHelper::ParseJson<GameConfig>(*json, src);
        LogInfo("[game-config][dynamic-object] {}", src);  // Never log the contents: they include keys.
    });
    return config;
}
