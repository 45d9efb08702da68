#include "sim/match/lesson_controller.h"

#include "sim/building/building_model.h"
#include "sim/building/resource_model.h"
#include "sim/commands/commands.h"
#include "sim/data/lookups/match_tables.h"
#include "sim/ecs/enemies/enemy_wake_up_system.h"
#include "sim/units/enemies/enemy_controller.h"
#include "sim/units/soldiers/soldier_groups.h"
#include "sim/units/soldiers/soldier_model.h"

namespace {

// More than any lesson needs.
constexpr int MostEnemies = 5000;

}  // namespace

LessonController::LessonController(Scope& match)
    : ControllerBasic(match), _match(match), _rules(match.Need<LessonRules>()) {
    Obey<GrantResources>([this](const auto& command) { Grant(command); });
    Obey<RaiseBuildingCount>([this](const auto& command) { RaiseCount(command); });
    Obey<SpawnEnemies>([this](const auto& command) { Spawn(command); });
    Obey<WakeUpEnemies>([this](const auto&) { _match.Need<EnemyWakeUpSystem>().WakeUp(); });
    Obey<SetSoldierGroupLevel>([this](const auto& command) { SetGroupLevel(command); });
    Obey<SetBuildDurationRate>([this](const auto& command) { SetDurationRate(command); });
    Obey<HalveBuildDurations>([this](const auto& command) { _rules.halvesDurations = command.halves; });
}

template <typename Command, typename Handler>
void LessonController::Obey(Handler handler) {
    _match.Need<Commands>().Handle<Command>([this, handler](const Command& command) {
        if (!_rules.guide.empty() && !_setup.IsRemoteServer()) handler(command);
    });
}

void LessonController::Grant(const GrantResources& command) {
    auto& stock = _match.Need<ResourceModel>();
    const auto& resources = _match.Need<MatchTables>().Of(command.playerId).Get<ResourceConfig>();
    for (const ResPair& grant : command.resourceList) {
        if (const ResourceConfig* resource = resources.At(grant.id)) stock.ModifyResource(*resource, grant.count);
    }
}

void LessonController::RaiseCount(const RaiseBuildingCount& command) {
    const auto& buildings = _match.Need<MatchTables>().Of(command.playerId).Get<BuildingConfig>();
    if (const BuildingConfig* building = buildings.Find(command.key))
        _match.Need<BuildingModel>().AddBuildingLeftCount(*building, 1);
}

void LessonController::Spawn(const SpawnEnemies& command) {
    const auto& land = _match.Need<MapGrid>();
    const auto& kinds = _match.Need<MatchTables>().Of(LocalPlayer).Get<EnemyConfig>();
    if (!land.state.Contains(command.start) || !land.state.Contains(command.end)) return;

    EnemyGenerateConfig wave{.generate_interval = Fix(std::max(0, command.intervalMs)) / 1000,
                             .generate_count = std::max(1, command.countPerTroop)};
    for (const EnemyCount& part : command.enemies) {
        if (!kinds.At(part.id) || part.count < 1) continue;
        wave.enemy_id_list.push_back(part.id);
        wave.enemy_count_list.push_back(std::min(part.count, MostEnemies));
    }
    if (wave.enemy_id_list.empty()) return;

    EnemyGeneratorTask task{.generateConfig = std::move(wave), .idleEnemy = command.idle};
    if (command.start == command.end)
        task.indexGenerator = std::make_unique<GameEnemyIndexGenerator>(land, command.start, 0);
    else
        task.indexGenerator =
            std::make_unique<GuideEnemyIndexGenerator>(land, _match.Need<GameTimer>(), command.start, command.end);
    _match.Need<EnemyController>().AddGenerator(std::move(task));
}

void LessonController::SetGroupLevel(const SetSoldierGroupLevel& command) {
    SoldierGroupDao* group = _match.Need<SoldierModel>().GetSoldierGroupById(command.groupId);
    if (group && group->playerId == command.playerId)
        _match.Need<SoldierGroups>().ChangeSoldierGroupToLevel(*group, command.level);
}

void LessonController::SetDurationRate(const SetBuildDurationRate& command) {
    const Fix rate = Fix::FromRaw(command.rateRaw);
    if (rate >= Fix::Zero && rate <= 100) _rules.buildDurationRate = rate;
}

void LessonController::AddToHash(StateHash& hash) const {
    hash.Shared("halvesDurations", _rules.halvesDurations);
    hash.Shared("buildDurationRate", _rules.buildDurationRate);
}
