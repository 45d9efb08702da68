#pragma once

#include <rapidjson/document.h>

#include <filesystem>
#include <map>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "packer/problems.h"
#include "packer/source_file.h"

// A row as it is written in the source.
struct SourceRow {
    // Names the row in problems and in other rows. By default its key, or "row 3" if it has no key.
    std::string name;
    std::string key;  // Empty in many tables.
    int id = 0;       // By default its position in the table.
    // Includes the cells inherited from another row, which the column "like" names.
    std::map<std::string, const rapidjson::Value*> cells;
};

// A file of content/tables: an array of rows, or a single row.
struct SourceTable {
    std::string file;
    std::vector<SourceRow> rows;  // Sorted by id.
    std::set<std::string> readColumns;
    rapidjson::Document json;  // The cells point into this document.

    // Call this only for tables in which the id of a row must be its position.
    void CheckIdsAreWithoutGap(Problems& problems) const;
};

// All files of content/tables, by the name of their table.
class SourceTables {
public:
    SourceTables(const std::filesystem::path& folder, Problems& problems);

    // Returns an empty table if there is no such file.
    SourceTable& Get(const std::string& table) { return _tables[table]; }

    // Returns null if no row has that name.
    const SourceRow* Find(const std::string& table, std::string_view name) const;

    bool HasId(const std::string& table, int id) const;

    // Reports columns that the game does not know. Call this after all tables were read.
    void CheckColumns(Problems& problems) const;

private:
    std::map<std::string, SourceTable> _tables;
};
