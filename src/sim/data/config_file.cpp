/*
 * Converts the file of tables from and to JSON, and finds a table's unit by its key.
 */
#include "sim/data/config_file.h"

#include <algorithm>
#include <fstream>
#include <iterator>

#include "engine/record/json.h"

// Null if no unit has the key. The pointer leads into config_list, so it must not outlive this
// file object.
const ConfigUnit* ConfigFile::Find(std::string_view key) const {
    const auto unit = std::ranges::find(config_list, key, &ConfigUnit::config_key);
    return unit == config_list.end() ? nullptr : &*unit;
}

ConfigFile ReadConfigFile(const std::filesystem::path& path) {
    // A file that cannot be opened gives an empty text, which then goes to ReadJson.
    std::ifstream stream(path, std::ios::binary);
    const std::string text(std::istreambuf_iterator<char>(stream), {});
    ConfigFile file;
    ReadJson(text, file, path.filename().string());
    return file;
}

void WriteConfigFile(const std::filesystem::path& path, ConfigFile file) {
    std::ofstream(path, std::ios::binary) << WriteJson(file);
}
