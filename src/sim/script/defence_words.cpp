#include "sim/script/defence_words.h"

#include <algorithm>
#include <cstdlib>

#include "sim/building/building_model.h"
#include "sim/commands/commands.h"
#include "sim/ecs/base/enemy_grid.h"
#include "sim/match/building_requests.h"
#include "sim/match/match.h"
#include "sim/script/script_places.h"
#include "sim/script/town_words.h"
#include "sim/units/enemies/enemy_model.h"
#include "sim/units/enemies/wave_choices.h"
#include "sim/units/soldiers/soldier_model.h"

namespace {

constexpr int FarthestDefence = 1000;

// In tiles, except RowsOfTraps.
constexpr int TrapsApart = 4, RowsOfTraps = 4;  // Traps side by side would all explode for the first enemy.
constexpr int ShootersBehindFighters = 2;
constexpr int ReachForTower = 6, HalfOfBarricade = 3;
constexpr int WidthOfPost = 5;  // Anything within this distance of a post counts as its guard.
constexpr int ShortestShot = 5;

bool GuardsPost(TileIndex tile, TileIndex post) {
    return Vector2d::DistanceSqr(tile, post) <= WidthOfPost * WidthOfPost;
}

std::vector<TileIndex> PostsAt(Match& match, int distance) {
    std::vector<TileIndex> posts;
    for (const int front : ScriptPlaces::ThreatenedFronts(match))
        posts.push_back(ScriptPlaces::OnFront(match, front, std::max(distance, 0)));
    if (posts.empty()) throw Refused("nobody comes any more");
    return posts;
}

TileIndex WeakestPost(Match& match, int distance, BuildingTypeType guards) {
    return std::ranges::min(PostsAt(match, distance), {}, [&](TileIndex post) {
        return std::ranges::count_if(match.Need<BuildingModel>().GetBuildingList(), [&](const auto& building) {
            return building->config->building_type == guards && GuardsPost(building->index, post);
        });
    });
}

bool PlaceTower(Match& match, const DefenceTowerDao& tower, int distance) {
    if (match.Need<SoldierModel>().GetBuildingWeaponConfig(tower, tower.level)->destroy_self_when_attack)
        distance += TrapsApart * (tower.buildingCount % RowsOfTraps);
    const TileIndex post = WeakestPost(match, distance, BuildingTypeType::ATTACK);
    const std::optional<TileIndex> place = ScriptPlaces::ForBuilding(match, *tower.building, post, ReachForTower);
    return place && match.Need<BuildingRequests>().AddBuilding(*tower.building, *place);
}

// Sends soldiers to the free cells near the post, as far as there is room, and adds the cells' tiles to `taken`.
void SendToPost(Match& match, const std::vector<const SoldierDao*>& soldiers, TileIndex post,
                std::vector<TileIndex>& taken) {
    std::vector<int> widths;
    for (const SoldierDao* soldier : soldiers) widths.push_back(soldier->config->width);
    const auto cells = match.Need<Navigation>().FindSoldierPositionsInMapWithSortedWidthList(widths, post, taken);
    for (size_t place = 0; place < cells.size(); ++place) {
        match.Need<Commands>().Send(
            SetSoldierTarget{.soldierId = soldiers[place]->soldier_id, .targetIndex = cells[place]});
        taken.push_back(SoldierCell(cells[place].x, cells[place].y).WeighedTile());
    }
}

}  // namespace

namespace DefenceWords {

ScriptAction Fortify(ScriptLine& line, const Configurator&) {
    return [distance = line.WholeNumber(0, FarthestDefence)](Match& match) {
        for (const DefenceTowerDao* tower : match.Need<SoldierModel>().GetPlayerDefenceTowerDaoList()) {
            if (tower->chargeCount > 0 && PlaceTower(match, *tower, distance)) return;
        }
        throw Refused("no tower is in stock, or there is no room");
    };
}

ScriptAction Barricade(ScriptLine& line, const Configurator& tables) {
    const std::string key = TownWords::ReadWall(line, tables);
    return [key, distance = line.WholeNumber(0, FarthestDefence)](Match& match) {
        const TileIndex post = WeakestPost(match, distance, BuildingTypeType::WALL);
        const TileIndex outwards = post - match.Need<MapController>().GetMapCenter();
        const bool runsNorth = std::abs(outwards.x) > std::abs(outwards.y);
        const TileIndex half = runsNorth ? TileIndex{0, HalfOfBarricade} : TileIndex{HalfOfBarricade, 0};
        TownWords::BuildWall(match, key, post - half, post + half);
    };
}

// Sends the groups to their posts. A group that is already there stays, because walking soldiers don't fight.
ScriptAction Rally(ScriptLine& line, const Configurator&) {
    return [distance = line.WholeNumber(0, FarthestDefence)](Match& match) {
        const auto& army = match.Need<SoldierModel>();
        const auto ahead = PostsAt(match, distance), behind = PostsAt(match, distance - ShootersBehindFighters);
        std::vector<TileIndex> taken;
        for (const SoldierDao* soldier : army.GetPlayerSoldierList()) taken.push_back(soldier->target.WeighedTile());
        const size_t takenBefore = taken.size();

        for (const SoldierGroupDao* group : army.GetPlayerSoldierGroupList()) {
            const std::vector<const SoldierDao*> soldiers = army.GetSoldierListByGroupId(group->groupId);
            if (soldiers.empty()) continue;
            const auto& posts = soldiers[0]->config->atk_distance < ShortestShot ? ahead : behind;
            const TileIndex post = posts[size_t(group->teamId) % posts.size()];
            if (!GuardsPost(soldiers[0]->target.WeighedTile(), post)) SendToPost(match, soldiers, post, taken);
        }
        if (taken.size() == takenBefore) throw Refused("nobody has to move");
    };
}

void Bargain(Match& match) {
    const auto& waves = match.Need<EnemyModel>();
    const EnemyGenerateConfig* next = waves.GetNextEnemyGenerateConfig();
    if (!next || next->boss_events.empty() || waves.GetBossEventId() >= next->id) throw Refused("nothing is offered");
    if (!match.Need<WaveChoices>().RequestBossEvent(next->id, int(next->boss_events.size()) - 1))
        throw Refused("it is refused");
}

ScriptValue CountEnemies(ScriptLine& line, const Configurator&) {
    return [distance = line.WholeNumber(0, FarthestDefence)](const Match& match) -> Fix {
        const TileIndex headquarter = match.Need<MapController>().GetMapCenter();
        return int(std::ranges::count_if(match.Need<EnemyGrid>().All(), [&](const QuadrantData& enemy) {
            return Vector2d::DistanceSqr(enemy.Position, headquarter) <= distance * distance;
        }));
    };
}

Fix CountWaves(const Match& match) { return match.Need<EnemyModel>().GetCurrentEnemyGenerateId() + 1; }

}  // namespace DefenceWords
