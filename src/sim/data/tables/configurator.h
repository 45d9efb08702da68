#pragma once

#include <filesystem>
#include <memory>
#include <string>
#include <vector>

#include "engine/base/type_index.h"
#include "sim/data/tables/parameters.h"
#include "sim/data/tables/table.h"

struct ConfigFile;

// The game's tables. Copies are cheap.
class Configurator {
public:
    // Replaces all tables. If the file is damaged or has a value out of range, throws and keeps the old tables.
    // `localFolder` contains the tables that are not in the file.
    void Load(const ConfigFile& file, const std::filesystem::path& localFolder);
    void Load(const std::filesystem::path& file, const std::filesystem::path& localFolder);
    void Load(const std::filesystem::path& file) { Load(file, file.parent_path()); }

    double LoadingProgressPercent() const { return _tables.empty() ? 0 : 1; }
    void Clear() { *this = {}; }

    // Usage: configurator.Get<BuildingConfig>().Find("farmland_0"). Logs an error if no table is loaded.
    template <typename Row>
    const Table<Row>& Get() const;

    const Parameters& GetParameters() const;

    // The digest of all tables except the looks of environments, which do not affect matches.
    const std::string& Digest() const { return _digest; }

    template <typename Row>
    void Set(std::vector<Row> rows);

    // Calls `change` for a copy of each row, then replaces the table by the copies.
    template <typename Row, typename Function>
    void Change(Function&& change);

private:
    const TableIndex* FindTable(uint32_t type) const;
    void Adopt(uint32_t type, const TableIndex* table);

    std::vector<std::shared_ptr<const TableIndex>> _tables;  // By the type index of the rows.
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
