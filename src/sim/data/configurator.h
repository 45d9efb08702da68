#pragma once

#include <filesystem>
#include <memory>
#include <vector>

#include "engine/base/type_index.h"
#include "sim/data/parameters.h"
#include "sim/data/table.h"

// The game's tables, read once from the file that the content packer writes. The app has one Configurator; a match asks
// its MatchTables, where a player's cards have changed some rows. Copies are cheap: they share the tables.
class Configurator {
public:
    // Takes the place of the tables read before. Throws when anything in the file is damaged, and then keeps them.
    void Load(const std::filesystem::path& file);

    // configurator.Get<BuildingConfig>().Find("farmland_0"). Empty before the tables are read.
    template <typename Row>
    const Table<Row>& Get() const;

    const Parameters& GetParameters() const;

    template <typename Row>
    void Set(std::vector<Row> rows);

    // Calls `change` for a copy of each row, and keeps the copies.
    template <typename Row, typename Function>
    void Change(Function&& change);

private:
    using AnyTable = std::shared_ptr<const void>;
    std::vector<AnyTable> _tables;  // By the type index of their rows.
};

template <typename Row>
const Table<Row>& Configurator::Get() const {
    static const Table<Row> empty;
    const uint32_t type = TypeIndexes<Configurator>::Of<Row>();
    return type < _tables.size() && _tables[type] ? *static_cast<const Table<Row>*>(_tables[type].get()) : empty;
}

template <typename Row>
void Configurator::Set(std::vector<Row> rows) {
    const uint32_t type = TypeIndexes<Configurator>::Of<Row>();
    if (type >= _tables.size()) _tables.resize(type + 1);
    _tables[type] = std::make_shared<Table<Row>>(std::move(rows));
}

template <typename Row, typename Function>
void Configurator::Change(Function&& change) {
    std::vector<Row> rows = Get<Row>().Rows();
    for (Row& row : rows) change(row);
    Set(std::move(rows));
}
