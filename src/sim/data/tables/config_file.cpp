/*
 * Reads and writes packed files of game data, whose JSON is encrypted as a whole. Reading decrypts
 * and parses the text, then checks the hash of each unit; writing computes all hashes anew before
 * it encrypts.
 */
#include "sim/data/tables/config_file.h"

#include <fmt/format.h>

#include <algorithm>

#include "engine/base/absent_error.h"
#include "engine/cipher/encrypt_helper.h"
#include "engine/files/files.h"
#include "engine/record/json.h"
#include "settings.h"

const ConfigUnit* ConfigFile::Find(std::string_view key) const {
    // Searches from the end, so of the units a, b, a the third is found for a. The result points
    // into config_list.
    const auto unit = std::ranges::find(config_list.rbegin(), config_list.rend(), key, &ConfigUnit::config_key);
    return unit == config_list.rend() ? nullptr : &*unit;
}

ConfigFile ParseConfigFile(std::string_view text, std::string_view name) {
    ConfigFile file;
    ReadJson(EncryptHelper::DesDecryptEcbMode(text, Settings::DataKey), file, name);
    for (const ConfigUnit& unit : file.config_list) {
        if (!EncryptHelper::VerifyKey(unit.content, EncryptHelper::CustomDeConfuse(unit.hash, unit.config_key)))
            throw JsonError(fmt::format("{}: {} is damaged", name, unit.config_key));
    }
    return file;
}

ConfigFile ReadConfigFile(const std::filesystem::path& path) {
    const std::optional<std::string> text = ReadFile(path);
    if (!text) throw AbsentError(path.string());
    return ParseConfigFile(*text, path.filename().string());
}

void WriteConfigFile(const std::filesystem::path& path, ConfigFile file) {
    // The hash is made from content and key, so it can be computed only once both are final.
    // `file` is a copy: the caller's hashes stay as they were.
    for (ConfigUnit& unit : file.config_list)
        unit.hash = EncryptHelper::CustomConfuse(EncryptHelper::DataDigest(unit.content), unit.config_key);
    WriteFile(path, EncryptHelper::DesEncryptEcbMode(WriteJson(file), Settings::DataKey));
}
