#include "packer/server_files.h"

#include "engine/files/files.h"
#include "packer/source_file.h"
#include "sim/data/rows/account_rows.h"
#include "sim/data/tables/configurator.h"

namespace {

// Wherever an object names an "item".
void CheckGivenItems(const rapidjson::Value& json, const std::string& file, int itemCount, Problems& problems) {
    if (json.IsArray()) {
        for (const rapidjson::Value& element : json.GetArray()) CheckGivenItems(element, file, itemCount, problems);
    } else if (json.IsObject() && !json.HasMember("item")) {
        for (const auto& member : json.GetObject()) CheckGivenItems(member.value, file, itemCount, problems);
    } else if (json.IsObject()) {
        const rapidjson::Value& item = json["item"];
        if (!item.IsInt() || item.GetInt() < 0 || item.GetInt() >= itemCount)
            problems.Add(file, ToText(json), "item", "item_config has no row with this id");
        if (!json.HasMember("count") || !json["count"].IsInt() || json["count"].GetInt() < 1)
            problems.Add(file, ToText(json), "count", "must be a whole number above 0");
    }
}

}  // namespace

void PackServerFiles(const std::filesystem::path& source, const std::filesystem::path& target,
                     const Configurator& tables, Problems& problems) {
    if (!std::filesystem::is_directory(source)) return;
    for (const std::filesystem::path& path : JsonFilesIn(source)) {
        const std::string file = "server" / path.lexically_relative(source);
        rapidjson::Document json;
        if (json.Parse(ReadFile(path).value().c_str()).HasParseError()) {
            problems.Add(file, "", "", "no strict JSON at byte {}: no comments here", json.GetErrorOffset());
        } else {
            CheckGivenItems(json, file, int(tables.Get<ItemConfig>().Rows().size()), problems);
        }
    }
    CopyFolder(source, target);
}
