/*
 * Checks the JSON among the server's content, then copies the folder. PackServerFiles parses the
 * files one by one, has CheckGivenItems search them for items, and passes those called skus.json
 * to CheckSkus as well. Problems do not stop the copying, so a filled target does not mean that
 * the content passed.
 */
#include "packer/server_files.h"

#include <optional>
#include <set>
#include <string_view>

#include "engine/files/files.h"
#include "engine/random/guid.h"
#include "packer/source_file.h"
#include "sim/data/rows/account_rows.h"
#include "sim/data/tables/configurator.h"

namespace {

// Checks that each object with an "item", at any depth, names an existing item and a count above 0.
void CheckGivenItems(const rapidjson::Value& json, const std::string& file, const Table<ItemConfig>& items,
                     Problems& problems) {
    if (json.IsArray()) {
        for (const rapidjson::Value& element : json.GetArray()) CheckGivenItems(element, file, items, problems);
    } else if (json.IsObject() && !json.HasMember("item")) {
        for (const auto& member : json.GetObject()) CheckGivenItems(member.value, file, items, problems);
    } else if (json.IsObject()) {
        const rapidjson::Value& item = json["item"];
        // IsInt comes first, because GetInt may only be called on an int. An id such as "7" in
        // quotes is therefore reported like an unknown one.
        if (!item.IsInt() || !items.At(item.GetInt()))
            problems.Add(file, ToText(json), "item", "item_config has no row with this id");
        // A missing count is a problem too; it is not taken as 1. HasMember must come first,
        // because operator[] must not be used for a name that is absent.
        if (!json.HasMember("count") || !json["count"].IsInt() || json["count"].GetInt() < 1)
            problems.Add(file, ToText(json), "count", "must be a whole number above 0");
    }
}

// Checks the goods of the shop. Their ids must never change, because stored orders contain them.
void CheckSkus(const rapidjson::Value& skus, const std::string& file, const Configurator& tables, Problems& problems) {
    if (!skus.IsArray()) return problems.Add(file, "", "", "must be a list");
    std::set<Guid> ids;
    // Stands in for members that an SKU lacks, or for all of them if it is no object. It is null,
    // so the type tests below fail and report it without special cases.
    const rapidjson::Value absent;
    for (const rapidjson::Value& sku : skus.GetArray()) {
        // The return type is written out because a lambda would otherwise return a copy, and a
        // rapidjson value cannot be copied that way.
        const auto member = [&](const char* name) -> const rapidjson::Value& {
            return sku.IsObject() && sku.HasMember(name) ? sku[name] : absent;
        };
        const auto text = [&](const char* name) { return member(name).IsString() ? member(name).GetString() : ""; };
        const auto demand = [&](const char* name, bool isSound, std::string_view what) {
            if (!isSound) problems.Add(file, ToText(sku), name, "{}", what);
        };
        const std::optional<Guid> id = Guid::Parse(text("id"));
        // Only an id that could be parsed goes into the set. insert() fails for one that is
        // already there, so the later of two equal SKUs is reported.
        demand("id", id && ids.insert(*id).second, "must be a GUID that no other SKU has");
        demand("iap_id", tables.Get<IapConfig>().Find(text("iap_id")), "iap_config has no row with this id");
        demand("name", member("name").IsArray() && member("name").Size() == 2, "must be in English and in Chinese");
        demand("price", member("price").IsInt() && member("price").GetInt() > 0, "must be a whole number above 0");
    }
}

}  // namespace

void PackServerFiles(const std::filesystem::path& source, const std::filesystem::path& target,
                     const Configurator& tables, Problems& problems) {
    // Without such a folder there is nothing to check or copy, and that is no problem.
    if (!std::filesystem::is_directory(source)) return;
    for (const std::filesystem::path& path : JsonFilesIn(source)) {
        // Problems show the path below the source folder: mails/a.json appears as
        // server/mails/a.json.
        const std::string file = "server" / path.lexically_relative(source);
        rapidjson::Document json;
        // Parsing without flags refuses comments and trailing commas, which ReadSource would
        // accept.
        if (json.Parse(ReadFile(path).value().c_str()).HasParseError()) {
            problems.Add(file, "", "", "no strict JSON at byte {}: no comments here", json.GetErrorOffset());
        } else {
            CheckGivenItems(json, file, tables.Get<ItemConfig>(), problems);
            if (path.filename() == "skus.json") CheckSkus(json, file, tables, problems);
        }
    }
    CopyFolder(source, target);
}
