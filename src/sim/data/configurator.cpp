#include "sim/data/configurator.h"

#include "engine/math/json.h"
#include "sim/data/all_rows.h"
#include "sim/data/config_file.h"

namespace {

template <typename Row>
std::vector<Row> ReadRows(const ConfigFile& file, const std::string& source) {
    const ConfigUnit* unit = file.Find(Row::Table);
    if (!unit) {
        LogError("{}: the table {} is missing", source, Row::Table);
        return {};
    }
    ConfigJsonType<Row> table;
    ReadJson(unit->content, table, fmt::format("{}: {}", source, Row::Table));
    if constexpr (requires(Row row) { row.id; }) {
        for (size_t position = 0; position < table.content.size(); ++position) {
            if (table.content[position].id != int(position))
                throw JsonError(fmt::format("{}: {}: row {} has another id", source, Row::Table, position));
        }
    }
    return std::move(table.content);
}

// The row with the same id, which a building must have in each of its tables.
template <typename Row>
Row Companion(const Configurator& tables, const BuildingConfig& building) {
    const Row* row = tables.Get<Row>().At(building.id);
    if (!row) throw JsonError(fmt::format("{}: no row for {}", Row::Table, building.key));
    return *row;
}

}  // namespace

void Configurator::Load(const std::filesystem::path& path) {
    const ConfigFile file = ReadConfigFile(path);
    Configurator fresh;
    AllRows::ForEach([&]<typename Row>() { fresh.Set(ReadRows<Row>(file, path.filename().string())); });

    fresh.Change<BuildingConfig>([&](BuildingConfig& building) {
        building.res_config = Companion<BuildingResourceConfig>(fresh, building);
        building.production_config = Companion<BuildingProductionConfig>(fresh, building);
        building.property_config = Companion<BuildingPropertyConfig>(fresh, building);
        building.cap_config = Companion<BuildingCapacityConfig>(fresh, building);
    });
    _tables = std::move(fresh._tables);
}

const Parameters& Configurator::GetParameters() const {
    static const Parameters none;
    const Parameters* parameters = Get<Parameters>().At(0);
    return parameters ? *parameters : none;
}
