#include "sim/data/configurator.h"

#include "engine/base/log.h"
#include "engine/record/math_json.h"
#include "sim/data/all_rows.h"
#include "sim/data/config_file.h"

namespace {

// The JSON of a table; that of an empty one when the file does not have it.
std::string_view TextOf(const ConfigFile& file, std::string_view table) {
    if (const ConfigUnit* unit = file.Find(table)) return unit->content;
    LogError("The table {} is missing", table);
    return "{}";
}

// Rows are found by their ids, which must be their places.
void CheckId(int id, size_t place, std::string_view table) {
    if (id != int(place)) throw JsonError(fmt::format("{}: row {} has the id {}", table, place, id));
}

template <typename Row>
std::vector<Row> ReadRows(const ConfigFile& file) {
    ConfigJsonType<Row> table;
    ReadJson(TextOf(file, Row::Table), table, Row::Table);
    if constexpr (requires(Row row) { row.id; }) {
        for (size_t place = 0; place < table.content.size(); ++place)
            CheckId(table.content[place].id, place, Row::Table);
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
    AllRows::ForEach([&]<typename Row>() { fresh.Set(ReadRows<Row>(file)); });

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
