#pragma once

#include <filesystem>
#include <string>
#include <string_view>
#include <vector>

#include "engine/record/record.h"

// A packed file of the game's data: the texts of its tables or of its sentences, by key. It is enciphered, and each
// text has a digest. Both find damage; neither keeps a secret, for the key is part of every copy of the game.
struct ConfigUnit {
    std::string config_key;
    std::string hash;
    std::string content;
    RECORD(ConfigUnit, config_key, hash, content)
};

struct ConfigFile {
    std::vector<ConfigUnit> config_list;
    RECORD(ConfigFile, config_list)

    // Of two units with one key the later counts.
    const ConfigUnit* Find(std::string_view key) const;
};

// The form of each text: its sentences, or its rows (table_json.h).
template <typename Row>
struct ConfigJsonType {
    std::vector<Row> content;
    RECORD(ConfigJsonType, content)
};

// Reading throws an error that names the file when anything in it is damaged, or when it is missing.
ConfigFile ParseConfigFile(std::string_view text, std::string_view name);
ConfigFile ReadConfigFile(const std::filesystem::path& path);

// Adds the digests and writes the file.
void WriteConfigFile(const std::filesystem::path& path, ConfigFile file);
