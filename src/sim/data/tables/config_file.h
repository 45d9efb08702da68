#pragma once

#include <filesystem>
#include <string>
#include <string_view>
#include <vector>

#include "engine/record/record.h"

// A text in a packed file of game data, such as a table. `hash` reveals damage.
struct ConfigUnit {
    std::string config_key;
    std::string hash;
    std::string content;
    RECORD(ConfigUnit, config_key, hash, content)
};

struct ConfigFile {
    std::vector<ConfigUnit> config_list;
    RECORD(ConfigFile, config_list)

    // If two units have the same key, the later one counts.
    const ConfigUnit* Find(std::string_view key) const;
};

// The JSON in ConfigUnit::content: a list of sentences or table rows.
template <typename Row>
struct ConfigJsonType {
    std::vector<Row> content;
    RECORD(ConfigJsonType, content)
};

// These throw an error if the file is damaged or missing.
ConfigFile ParseConfigFile(std::string_view text, std::string_view name);
ConfigFile ReadConfigFile(const std::filesystem::path& path);

void WriteConfigFile(const std::filesystem::path& path, ConfigFile file);
