#include "sim/match/exploration.h"

#include "engine/base/log.h"
#include "sim/data/localization.h"
#include "sim/data/text_colors.h"
#include "sim/ecs/enemies/enemy_spawner_system.h"
#include "sim/map/exploration_area.h"
#include "sim/math/math_util.h"
#include "sim/math/random_helper.h"

namespace {

const Fix FirstEnemyTime = 200;

int NumberOf(const std::string& text) { return int(Fix::Parse(text).value_or(0)); }

}  // namespace

Exploration::Exploration(Scope& match)
    : ControllerBasic(match),
      _lesson(match.Need<LessonRules>()),
      _timer(match.Need<GameTimer>()),
      _exploreEvents(match.Need<Configurator>().Get<ExploreEventConfig>()),
      _buffs(match.Need<GameBuffController>()),
      _grid(match.Need<MapGrid>()),
      _land(match.Need<MapModel>()),
      _map(match.Need<MapController>()),
      _enemies(match.Need<EnemySpawnerSystem>()),
      _stock(match.Need<ResourceModel>()),
      _orders(match.Need<SentOrders>()),
      _texts(match.Need<Localization>()),
      _cues(match.Need<Cues>()) {
    ListenEvent<ON_EXPLORATION>([this](const ExplorationArg& exploration) { OnExploration(exploration); });
}

std::optional<Exploration::Offer> Exploration::GetOffer(TileIndex tile) const {
    const std::optional<TileIndex> entry = FindFogEntryPoint(_grid, tile);
    if (!entry) return std::nullopt;
    ExplorationArea area = FindExplorationArea(_land, _grid, *entry, _map.GetMapCenter());
    const Fix price = _map.GetUnlockTileCost(_buffs.GetGlobalBuffData().ExploreCostRate());
    return Offer{std::move(area.points), -Mathd::CeilToInt(price * area.landCount)};
}

bool Exploration::Explore(const Offer& offer) const {
    const ResourceCost cost = {{{"ink", offer.cost}}};
    return _orders.CanPay(cost) &&
           _orders.Send(UnlockTileList{.key = "default", .cost = offer.cost, .indexList = offer.points}, {cost});
}

void Exploration::OnExploration(const ExplorationArg& exploration) {
    const bool isSelf = IsSelf(exploration.playerId);
    if (isSelf) Pay(exploration.cost);
    if (_setup.mapType != GameMapType::FreeMap) return;
    std::vector<TileIndex> tiles = exploration.tiles;
    std::erase_if(tiles, [this](TileIndex tile) { return !_land.IsTileHaveExploreEvent(tile); });
    if (!tiles.empty()) TriggerExploreEvent(tiles, isSelf);
}

void Exploration::Pay(int cost) {
    const int seed = int(_timer.CurrentTime()) * 100 + cost;
    if (RandomHelper::RandomFix01(seed) < _buffs.GetGlobalBuffData().ExploreReturnResourceRate()) {
        const std::string effect = Miscs::SetEmphasizeColor(_texts.Translate("本次探索返还全部所需资源"));
        _cues.Show<SHOW_MESSAGE>({"触发了效果：{0}", {effect}});
    } else {
        _stock.OnMakeResourceModification({{"ink", cost}});
    }
}

void Exploration::TriggerExploreEvent(const std::vector<TileIndex>& tiles, bool isSelf) {
    std::vector<TileIndex> ground = tiles;
    std::erase_if(
        ground, [this](TileIndex tile) { return _grid.GetTileWeight(tile, NavMap::Soldier, false) != DefaultWeight; });
    const bool enemiesCome = _lesson.enemiesCome && !ground.empty() && _timer.CurrentTime() >= FirstEnemyTime;
    const auto weight = [&](const ExploreEventConfig& event) {
        return event.type == ExploreEventType::Enemy && !enemiesCome ? 0 : event.weight;
    };
    const int seed = int(_timer.CurrentTime() * 100) + tiles.front().x + tiles.front().y;
    const ExploreEventConfig* event = MathUtil::WeightedRandomSelectOneFix(_exploreEvents.Rows(), weight, seed);
    if (!event) return;
    if (event->type == ExploreEventType::Enemy) {
        SpawnEnemies(NumberOf(event->param1), NumberOf(event->param2), ground, seed + 1);
    } else if (!isSelf) {
        return;
    } else if (event->type == ExploreEventType::ResReward) {
        // `seed` has already chosen the event. If it chose the amount, too, some amounts might never occur.
        const int amountSeed = RandomHelper::Next(seed) >> 8;
        const int count = RandomHelper::RandomInt(NumberOf(event->param2), NumberOf(event->param3), amountSeed);
        _stock.OnMakeResourceModification({{event->param1, count}});
        LogTrace("{}", event->param1);
        _cues.Tell<ON_EXPLORE_REWARD>({event->param1, count});
    } else if (_stock.RecordExplorePoint()) {
        _cues.Tell<ON_EXPLORE_REWARD>({"explore_point", 1});
    }
}

void Exploration::SpawnEnemies(int enemyId, int count, const std::vector<TileIndex>& tiles, int seed) {
    const EnemyBuffInfo& buffs = _buffs.EnemyBuff();
    for (int number = 1; number <= count; ++number, seed += 2) {
        const TileIndex tile = tiles[size_t(number) % tiles.size()];
        const auto near = [](int middle, int random) {
            return middle + RandomHelper::RandomFix(Fix(-0.25), Fix(0.25), random);
        };
        _enemies.SpawnEnemyById({.EnemyId = enemyId,
                                 .Position = {near(tile.x, seed), 1, near(tile.y, seed + 1)},
                                 .Buff = {.AttackRate = 1 + buffs.EnemyAtkRate,
                                          .ExpRate = 1 + buffs.EnemyExpRate,
                                          .MovingSpeedRate = 1 + buffs.EnemySpeedRate}});
    }
    _cues.Tell<SHOW_HINT>({"探索发现了一批敌人正在向我们走来"});
}
