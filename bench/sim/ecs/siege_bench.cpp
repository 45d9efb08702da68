/*
 * Times ticks of a full match in which enemies besiege a walled town. The constructor builds rings
 * around the map's centre, from the inside out: towers, soldiers, walls and enemies, all placed by
 * OnSquare. Tick tops up the enemies before it updates the match, so the load stays about the same
 * from round to round. The measurement starts after a warm-up, and counters report how much
 * fighting took place.
 */
#include <benchmark/benchmark.h>

#include <algorithm>
#include <vector>

#include "sim/bench_app.h"
#include "sim/building/building_life.h"
#include "sim/building/building_model.h"
#include "sim/data/rows/unit_rows.h"
#include "sim/ecs/enemies/enemy_hurt_system.h"
#include "sim/ecs/enemies/enemy_spawner_system.h"
#include "sim/ecs/soldiers/soldier_behaviour_system.h"
#include "sim/match/local_server.h"
#include "sim/match/match.h"
#include "sim/open_plain.h"

namespace siege_bench {

constexpr int WallDistance = 29;  // From the headquarters, in tiles.
constexpr int SoldierCount = 300, TowerCount = 100;

// The game's tables, with more health for all, so that the siege lasts.
struct SiegeApp : BenchApp {
    // Changes the tables before the match exists, because BesiegedTown declares its app before its
    // match.
    explicit SiegeApp(int workers) : BenchApp(workers) {
        Configurator& tables = Need<Configurator>();
        tables.Change<BuildingConfig>([](BuildingConfig& building) { building.health_max = 1'000'000; });
        tables.Change<SoldierConfig>([](SoldierConfig& soldier) {
            soldier.health = 1'000'000;
            soldier.atk_distance = soldier.slight_distance;  // Lets soldiers strike as far as they see.
        });
        tables.Change<EnemyConfig>([](EnemyConfig& enemy) { enemy.health *= 10; });
    }
};

// One of `count` evenly spaced places on the edge of a square around (0, 0).
Vector2d OnSquare(Fix halfSide, int number, int count) {
    // Walks the four sides in turn, each starting at the corner where the last one ended. With
    // halfSide 29 and count 8, number 0 is the corner (-29, -29). Number 3 gives 12: 12 / 8 picks
    // side 1 and 12 % 8 = 4 is halfway along it, so the place is (29, 0). The number must be below
    // count, or the index passes the last side.
    const Fix along = Fix::FromRaw(halfSide.Raw() * 2 * (number * 4 % count) / count) - halfSide;
    const Vector2d sides[] = {{along, -halfSide}, {halfSide, along}, {-along, halfSide}, {-halfSide, -along}};
    return sides[number * 4 / count];
}

// A square of walls with soldiers on it, towers behind it, and enemies all around.
class BesiegedTown {
public:
    BesiegedTown(int enemyCount, int workers) : _app(workers), _enemyCount(enemyCount) {
        // Unlocks the whole map before the match starts and anything is built.
        std::ranges::fill(_match.Need<MapGrid>().state.Values(), TileState::Unlocked);
        _match.Start();
        _match.Need<BuildingLife>().Recover(*_match.Need<BuildingModel>().GetBuildingDaoByIndex(_middle));
        _match.Need<GameTimer>().SetTimeFreeze(false);
        Fortify();
        Enlist();
        Surround();
    }

    // Replaces dead enemies by new ones behind the others, then runs a tick of the match.
    void Tick() {
        // The count is taken once, then one enemy is added for each that is missing. As 37 and
        // 1000 share no factor, 1000 spawns in a row use all 1000 places, and neighbours in time
        // land 37 places apart instead of in a heap.
        for (int count = _enemies.Count(); count < _enemyCount; ++count)
            SpawnEnemy(OnSquare(_rear, _spawned * 37 % 1000, 1000));
        _match.Update(0.1);
    }

    int Hits() const { return _match.Need<EnemyHurtSystem>().SoldierHitEnemyList.Count(); }
    int Spawned() const { return _spawned; }
    int AttackingSoldiers() {
        int count = 0;
        Query<const SoldierBehaviourComponentData>(_match.Need<World>())
            .ForEach([&](const SoldierBehaviourComponentData& soldier) {
                count += soldier.State == SoldierState::ATTACKING;
            });
        return count;
    }

private:
    void Fortify() {
        const auto put = [this](const BuildingConfig& row, Vector2d offset) {
            _match.Need<BuildingLife>().Add(row, _match.Need<MatchSetup>().localPlayerId, _middle + TileAt(offset),
                                            true);
        };
        const auto& buildings = _tables.Get<BuildingConfig>();
        // A square with half side 29 is 8 * 29 = 232 tiles around, so 232 walls stand one tile
        // apart and leave no gap.
        for (int i = 0; i < 8 * WallDistance; ++i)
            put(*buildings.Find("wall_0"), OnSquare(WallDistance, i, 8 * WallDistance));

        std::vector<const BuildingConfig*> towers;
        for (const BuildingConfig& row : buildings) {
            const auto* weapon = _tables.Get<BuildingWeaponConfig>().Find(row.key + "_lv1");
            // Takes only weapons that reach at least 5. The 100 towers share a square 8 * 26 = 208
            // tiles around, about 2.08 tiles each, hence the limit on the width. At least one row
            // must pass, because the loop below divides by the number of towers.
            if (weapon && weapon->atk_radius >= 5 && row.width <= 2) towers.push_back(&row);
        }
        for (int i = 0; i < TowerCount; ++i)
            put(*towers[size_t(i) % towers.size()], OnSquare(WallDistance - 3, i, TowerCount));
    }

    void Enlist() {
        const auto& rows = _tables.Get<SoldierConfig>().Rows();
        for (int id = 0; id < SoldierCount; ++id) {
            const SoldierConfig& row = rows[size_t(id) % rows.size()];
            // A quarter of a tile inwards from the line of the walls. The 300 soldiers stand about
            // 0.77 tiles apart.
            const Vector2d post = Vector2d(_middle) + OnSquare(WallDistance - Fix(0.25), id, SoldierCount);
            _match.Need<SoldierBehaviourSystem>().SpawnSoldier({.soldierId = id, .key = row.key, .health = row.health},
                                                               Standing(post));
        }
    }

    void Surround() {
        constexpr Fix Gap = Fix(0.55);
        for (; _spawned < _enemyCount; _rear += Gap) {
            // The ring's length divided by the gap. The first ring, at 30.5, takes 443 enemies and
            // the second 451, so of 1000 enemies 106 are left for part of the third. _rear grows
            // after that ring too, so replacements appear behind everyone.
            const int rank = int(_rear * 8 / Gap);
            for (int i = 0; i < rank && _spawned < _enemyCount; ++i) SpawnEnemy(OnSquare(_rear, i, rank));
        }
    }

    void SpawnEnemy(Vector2d offset) {
        constexpr int Kinds = 5;  // Uses only common enemies, which come first in the table.
        // _spawned grows only here, which is what ends the loops in Surround and gives the kinds
        // their turn.
        _match.Need<EnemySpawnerSystem>().SpawnEnemyById(
            {.EnemyId = _spawned++ % Kinds, .Position = Standing(offset + _middle), .Direct = true});
    }

    // The order matters: the match needs the app and the server, and the members after it take
    // their values from the match.
    SiegeApp _app;
    LocalServer _server;
    Match _match{_app, OpenPlain(), _server};
    const Configurator& _tables = _match.Need<MatchTables>().Of(LocalPlayer);
    const TileIndex _middle = _match.Need<MapController>().GetMapCenter();
    Query<const EnemyAttackComponent> _enemies{_match.Need<World>()};
    const int _enemyCount;
    int _spawned = 0;
    Fix _rear = WallDistance + Fix(1.5);
};

// Measures a tick of the siege. The counters show whether the units really fight.
void Siege(benchmark::State& state) {
    BesiegedTown town(int(state.range(0)), int(state.range(1)));
    // Five seconds of game time, so that the measured ticks don't include the first approach.
    for (int tick = 0; tick < 50; ++tick) town.Tick();
    const int spawnedBefore = town.Spawned();
    int hits = 0;
    for (auto _ : state) {
        town.Tick();
        hits += town.Hits();
    }
    state.counters["attacking_soldiers"] = town.AttackingSoldiers();
    state.counters["soldier_hits"] = benchmark::Counter(hits, benchmark::Counter::kAvgIterations);
    // After the warm-up each spawn replaces a dead enemy, so new spawns count deaths. Those of the
    // last tick are not replaced yet and don't count.
    state.counters["deaths"] = benchmark::Counter(town.Spawned() - spawnedBefore, benchmark::Counter::kAvgIterations);
}
// A fixed number of rounds makes every run cover the same stretch of the siege. Real time is used
// because the workers' threads do part of the work.
BENCHMARK(Siege)
    ->ArgsProduct({{1000, 5000, 10000, 30000}, {1, 8}})
    ->ArgNames({"", "workers"})
    ->Iterations(100)
    ->UseRealTime()
    ->Unit(benchmark::kMillisecond);

}  // namespace siege_bench
