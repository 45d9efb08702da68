#include <benchmark/benchmark.h>

#include "engine/record/json.h"

namespace json_bench {

struct Point {
    int64_t x = 0, y = 0;
    RECORD(Point, x, y)
};

struct Cost {
    std::string key;
    int count = 0;
    RECORD(Cost, key, count)
};

// About half as large as the record of a building in a save.
struct Building {
    int64_t player_id = 0;
    Point index, position;
    int config_id = 0, health = 0, state = 0;
    bool damaged = false, working = true, player_stopped = false;
    float ratio = 0;
    std::string key;
    std::vector<Cost> real_resource_add_list;
    RECORD(Building, player_id, index, position, config_id, health, state, damaged, working, player_stopped, ratio, key,
           real_resource_add_list)
};

std::vector<Building> TenThousandBuildings() {
    std::vector<Building> buildings(10000);
    for (int i = 0; i < 10000; ++i) {
        Building& building = buildings[i];
        building.player_id = 9007199254740993 + i;
        building.index = {i % 100, i / 100};
        building.position = {int64_t(i) * 0x123456789, -int64_t(i) * 0x98765432};
        building.config_id = i * 7;
        building.health = 1000 + i % 500;
        building.ratio = float(i) / 7;
        building.key = "defence_tower_arrow";
        building.real_resource_add_list = {{"wood", 12}, {"population", -i}};
    }
    return buildings;
}

void WriteJsonOfRecords(benchmark::State& state) {
    const auto buildings = TenThousandBuildings();
    size_t size = 0;
    for (auto _ : state) {
        const std::string json = WriteJson(buildings);
        benchmark::DoNotOptimize(json.data());
        size += json.size();
    }
    state.SetBytesProcessed(int64_t(size));
}
BENCHMARK(WriteJsonOfRecords)->Unit(benchmark::kMillisecond);

void ReadJsonOfRecords(benchmark::State& state) {
    const std::string json = WriteJson(TenThousandBuildings());
    for (auto _ : state) {
        std::vector<Building> buildings;
        ReadJson(json, buildings);
        benchmark::DoNotOptimize(buildings.data());
    }
    state.SetBytesProcessed(int64_t(json.size() * state.iterations()));
}
BENCHMARK(ReadJsonOfRecords)->Unit(benchmark::kMillisecond);

}  // namespace json_bench
