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

// A row as people write it.
struct SourceRow {
    std::string name;                                      // What problems and other rows call it: else its key.
    std::string key;                                       // Empty in many tables.
    int id = 0;                                            // As written, else its place in the file.
    std::map<std::string, const rapidjson::Value*> cells;  // With those of the row that it is `like`.
};

// A file of content/tables: an array of rows, or the one row itself. Comments and a last comma are welcome.
struct SourceTable {
    std::string file;
    std::vector<SourceRow> rows;  // By id.
    std::set<std::string> readColumns;
    rapidjson::Document json;  // The cells point into it.

    // For tables in which the game finds a row by its place.
    void CheckIdsAreWithoutGap(Problems& problems) const;
};

// Every file of content/tables by its name, which is that of the table.
class SourceTables {
public:
    SourceTables(const std::filesystem::path& folder, Problems& problems);

    // An empty table when the file does not exist.
    SourceTable& Get(const std::string& table) { return _tables[table]; }

    // Null when no row has that name.
    const SourceRow* Find(const std::string& table, std::string_view name) const;

    bool HasId(const std::string& table, int id) const;

    // Reports what no table of the game has read.
    void CheckColumns(Problems& problems) const;

private:
    std::map<std::string, SourceTable> _tables;
};
