/*
 * Collects a snapshot of the finished match and sends it as one analytics event. The figures come
 * from the match's models, while victory, rebirths and rewards come from the arguments. The
 * snapshot is written as JSON and dispatched on the scene's event bus with the match's common
 * properties. The scene must still hold its MatchView at the time of the call.
 */
#include "view/panels/end/battle_end_event.h"

#include "online/player/assets/asset_analytics.h"
#include "sim/building/building_model.h"
#include "sim/building/resource_controller.h"
#include "sim/building/resource_model.h"
#include "sim/match/in_game_events.h"
#include "sim/match/match_view.h"
#include "sim/units/progress/level_up_model.h"
#include "sim/units/soldiers/soldier_model.h"

namespace {

// The initializer in TrackBattleEnd names fields in this order, as C++ requires, so reordering
// them here means reordering them there.
struct BattleEnd {
    struct Building {
        int id = 0;  // The id of its config row.
        int health = 0;
        bool damaged = false;
        int index_x = 0, index_y = 0;
        RECORD(Building, id, health, damaged, index_x, index_y)
    };

    // TrackBattleEnd leaves this default in place.
    std::string reason = "game_end";
    std::vector<int> soldier_list;
    OrderedMap<std::string, int> end_resource_list, production_list;
    int killing_count = 0;
    std::vector<Building> building_list;
    bool battle_result = false;
    float survival_seconds = 0, game_seconds = 0;
    std::vector<RewardEntry> battle_gift_oa;
    double end_exp = 0;  // A million for each level, plus the experience.
    int failed_count = 0;
    RECORD(BattleEnd, reason, soldier_list, end_resource_list, production_list, killing_count, building_list,
           battle_result, survival_seconds, game_seconds, battle_gift_oa, end_exp, failed_count)
};

}  // namespace

void TrackBattleEnd(Scope& scene, const GameEndMessage& record, const GeneralReward& reward) {
    const auto& match = scene.Need<MatchView>();
    const auto& tables = match.Read<Configurator>();
    const auto& levels = match.Read<LevelUpModel>();
    // The level and the experience share one number: level 3 with 250 experience gives 3000250.
    // The factor is a double, so the product cannot overflow an int.
    BattleEnd end = {
        .soldier_list = match.Read<SoldierModel>().GetSoldierTypeList(),
        .killing_count = levels.GetKillCount(),
        .battle_result = record.Win,
        .survival_seconds = float(match.Read<GameTimer>().CurrentTime()),
        .game_seconds = match.Read<GameTimer>().GetCurrentRealTime(),
        .battle_gift_oa = RewardEntries(tables, reward),
        .end_exp = levels.CurrentLevel() * 1e6 + double(levels.CurrentExp()),
        .failed_count = record.Reborn,
    };
    // Both maps are keyed by the resource's config key rather than its id, and get an entry for
    // the same resources.
    for (const ResourcePair& owned : match.Read<ResourceModel>().GetResourceList()) {
        const std::string& key = tables.Get<ResourceConfig>().At(owned.resource_id)->key;
        end.end_resource_list[key] = owned.count;
        end.production_list[key] = match.Read<ResourceController>().GetResProductionSpeed(key);
    }
    for (const BuildingDao* building : match.Read<BuildingModel>().GetBuildingList()) {
        // The values are matched by position, so they must keep the order of the fields in
        // Building.
        end.building_list.push_back(
            {building->config_id, building->health, building->damaged, building->index.x, building->index.y});
    }
    TrackInGameEventArg event = {"battle_event", WriteJson(end, PlainJson),
                                 match.Read<InGameEvents>().CreateInGameSuperProperty()};
    scene.Need<EventBus>().Dispatch<TRACK_IN_GAME_EVENT>(event);
}
