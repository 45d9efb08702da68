#pragma once

#include <filesystem>
#include <memory>
#include <vector>

#include "engine/base/type_index.h"
#include "sim/data/parameters.h"
#include "sim/data/table.h"

// The game's tables, read once from the file that the content packer writes. Rows never change; what a player's cards
// change, his PlayerTables have. The app has one Configurator.
class Configurator {
public:
    // Takes the place of the tables read before. Throws when anything in the file is damaged, and then keeps them.
    void Load(const std::filesystem::path& file);

    // configurator.Get<BuildingConfig>().Find("farm_0"). Empty before the tables are read.
    template <typename Row>
    const Table<Row>& Get() const;

    const Parameters& GetParameters() const;

private:
    template <typename Row>
    void Set(std::vector<Row> rows);

    using AnyTable = std::shared_ptr<const void>;
    std::vector<AnyTable> _tables;  // By the type index of their rows.
};

template <typename Row>
const Table<Row>& Configurator::Get() const {
    static const Table<Row> empty;
    const uint32_t type = TypeIndexes<Configurator>::Of<Row>();
    return type < _tables.size() && _tables[type] ? *static_cast<const Table<Row>*>(_tables[type].get()) : empty;
}
