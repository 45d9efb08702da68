#pragma once

#include <filesystem>
#include <memory>
#include <string>
#include <vector>

#include "engine/base/type_index.h"
#include "sim/data/tables/parameters.h"
#include "sim/data/tables/table.h"

struct ConfigFile;

// The game's tables, read once from the file that the content packer writes or a content server delivers. The app has
// one Configurator; a match asks its MatchTables, where a player's cards have changed some rows. Copies are cheap: they
// share the tables.
class Configurator {
public:
    // Takes the place of the tables read before. Throws when anything in the file is damaged or out of its range
    // (column_ranges.h), and then keeps them. The local tables, such as env_config.json, lie in `localFolder`, or else
    // beside the file.
    void Load(const ConfigFile& file, const std::filesystem::path& localFolder);
    void Load(const std::filesystem::path& file, const std::filesystem::path& localFolder);
    void Load(const std::filesystem::path& file) { Load(file, file.parent_path()); }

    double LoadingProgressPercent() const { return _tables.empty() ? 0 : 1; }
    void Clear() { *this = {}; }

    // configurator.Get<BuildingConfig>().Find("farmland_0"). To ask before any table is there logs an error.
    template <typename Row>
    const Table<Row>& Get() const;

    const Parameters& GetParameters() const;

    // Names the tables as they were read. Those that only say how a map looks don't count: no match depends on them.
    const std::string& Digest() const { return _digest; }

    template <typename Row>
    void Set(std::vector<Row> rows);

    // Calls `change` for a copy of each row, and keeps the copies.
    template <typename Row, typename Function>
    void Change(Function&& change);

private:
    const TableIndex* FindTable(uint32_t type) const;
    void Adopt(uint32_t type, const TableIndex* table);

    std::vector<std::shared_ptr<const TableIndex>> _tables;  // By the type index of their rows.
    std::string _digest;
};

template <typename Row>
const Table<Row>& Configurator::Get() const {
    static const Table<Row> empty;
    const TableIndex* table = FindTable(TypeIndexes<Configurator>::Of<Row>());
    return table ? static_cast<const Table<Row>&>(*table) : empty;
}

template <typename Row>
void Configurator::Set(std::vector<Row> rows) {
    Adopt(TypeIndexes<Configurator>::Of<Row>(), new Table<Row>(std::move(rows)));
}

template <typename Row, typename Function>
void Configurator::Change(Function&& change) {
    std::vector<Row> rows = Get<Row>().Rows();
    for (Row& row : rows) change(row);
    Set(std::move(rows));
}
