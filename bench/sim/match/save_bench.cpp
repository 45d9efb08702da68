#include <benchmark/benchmark.h>

#include "sim/bench_app.h"
#include "sim/core/resource_pair.h"
#include "sim/match/local_server.h"
#include "sim/match/match.h"
#include "sim/units/entities_model.h"

namespace save_bench {

// About half as large as the record of a building in a save.
struct Building {
    int64_t player_id = 0;
    TileIndex index;
    int config_id = 0, health = 0, state = 0;
    Fix built, upgraded, rebuilt, repaired, damaged, recovered, updated;
    std::vector<ResourceKeyPair> gains = {{"wood", 12}, {"population", -3}};
    RECORD(Building, player_id, index, config_id, health, state, built, upgraded, rebuilt, repaired, damaged, recovered,
           updated, gains)
};

struct TownDao {
    std::vector<Building> buildings;
    std::vector<int> weights;
    std::vector<float> heights;
    RECORD(TownDao, buildings, weights, heights)
};

// A model that marks its record as changed before each save.
struct Town : ModelBasic<TownDao> {
    Town(Scope& match, size_t buildings, size_t tiles) : ModelBasic(match, "save.json", "town") {
        _dao.buildings.resize(buildings);
        _dao.weights.resize(tiles, 12);
        _dao.heights.resize(tiles, 0.7f);
    }
    void OnSyncSave() override {
        MarkDirtyData();
        ModelBasic::OnSyncSave();
    }
};

struct Enemies : ControllerBasic {
    Enemies(Scope& match, size_t count) : ControllerBasic(match) {
        ListenEvent<ASYNC_MEMORY_SAVE_ENEMIES_STATUS>(
            [=](EntitiesSavingDao& save) { save.enemy_dao_list.resize(count); });
    }
};

// Saves a large town. If the argument is 1, also writes the JSON. The game does that on a worker thread.
void SaveOfATown(benchmark::State& state) {
    BenchApp app;
    LocalServer server;
    Match match(app, {}, server);
    const Town town(match, 1000, 240 * 240);
    const Enemies enemies(match, 10000);
    const bool withTexts = state.range(0);
    for (auto _ : state) {
        const RunSave save = match.Save();
        if (!withTexts) continue;
        for (const SaveFile& file : save.files) {
            for (const SaveDocumentDao& document : file.documents) benchmark::DoNotOptimize(document.content.Get());
        }
    }
}
BENCHMARK(SaveOfATown)->ArgName("texts")->Arg(0)->Arg(1)->Unit(benchmark::kMillisecond);

}  // namespace save_bench
