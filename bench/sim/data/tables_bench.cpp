/*
 * Times the two costs of the tables: reading them from the packed JSON together with the texts,
 * and deriving one player's own tables from those already loaded.
 */
#include <benchmark/benchmark.h>

#include "engine/files/folders.h"
#include "sim/data/localization.h"
#include "sim/data/lookups/match_tables.h"
#include "sim/data/rows/account_rows.h"

namespace tables_bench {

// Initialised before main() runs, so the folder must be known by then.
const std::filesystem::path Data = PackedDataFolder();

void LoadTablesAndTexts(benchmark::State& state) {
    for (auto _ : state) {
        // New objects in each round make every load start from nothing.
        Configurator tables;
        tables.Load(Data / "Common.json");
        Localization texts;
        texts.Load(Data / "Localization.json");
    }
}
BENCHMARK(LoadTablesAndTexts)->Unit(benchmark::kMillisecond);

void ScaleTablesForAPlayer(benchmark::State& state) {
    Configurator tables;
    tables.Load(Data / "Common.json");
    LocalPlayerInfo player;
    for (const ItemConfig& item : tables.Get<ItemConfig>()) {
        if (item.default_item) player.CardList.push_back({item.id, 2});
    }
    for (auto _ : state) benchmark::DoNotOptimize(TablesOfPlayer(tables, player));
}
BENCHMARK(ScaleTablesForAPlayer)->Unit(benchmark::kMillisecond);

}  // namespace tables_bench
