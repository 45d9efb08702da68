#include "view/hud/alerts/issue_detect_system.h"

#include <fmt/format.h>

#include <algorithm>

#include "sim/building/building_events.h"
#include "sim/building/building_model.h"
#include "sim/building/resource_model.h"
#include "sim/core/game_timer.h"
#include "sim/data/localization.h"
#include "sim/ecs/enemies/enemy_alert_system.h"
#include "sim/ecs/soldiers/soldier_behaviour_system.h"
#include "sim/match/building_requests.h"
#include "sim/match/match_view.h"
#include "sim/units/enemies/enemy_controller.h"
#include "sim/units/soldiers/soldier_model.h"
#include "view/building/building_selection.h"
#include "view/guide/guide_system.h"
#include "view/ui/framework/timers/match_timers.h"

namespace {

const IssueData* OrNone(IssueData& issue) {
    issue.Count = int(issue.Indexs.size());
    return issue.Count > 0 ? &issue : nullptr;
}

// From 1 to 99 for a damaged building, 0 for a destroyed one.
int PercentLeft(const BuildingDao& building) {
    return std::min(int((int64_t(building.health) * 100 + building.MaxHealth() - 1) / building.MaxHealth()), 99);
}

}  // namespace

std::string IssueData::GetDescText(const Scope& scene) const {
    const auto& texts = scene.Need<Localization>();
    if (hallHealth) return texts.GetLocalizedStr("game_issue_hall_attacked", {std::to_string(*hallHealth)});
    if (Type == IssueType::IdleGroup)
        return texts.GetLocalizedStr("game_issue_idle_group", {texts.GetLocalizedStr("soldier_name_" + soldierGroup)});
    const std::string what =
        Type == IssueType::ResourceFull ? texts.GetResourceNameByKey(resourceKey) : std::to_string(Count);
    return texts.GetLocalizedStr(fmt::format("game_issue_state_{}", int(Type)), {what});
}

void IssueData::OnFocusOnPosition(Scope& scene, Vector3 position) const {
    if (ClickSelectBuilding()) scene.Get<BuildingSelection>().SelectAt({int(position.x), int(position.z)});
}

IssueDetectSystem::IssueDetectSystem(Scope& scene)
    : _match(scene.Need<MatchView>()), _guide(scene.Get<GuideSystem>()) {}

void IssueDetectSystem::Started() {
    GetScope().Need<EventBus>().Listen<ON_BUILDING_HURT>(
        *this, [this](const OnBuildingHurtArg& hit) { _lastHits[hit.index] = _match.Read<GameTimer>().CurrentTime(); });
    GetScope().Need<MatchTimers>().StartTimer(*this, Fix::PointOne, [this] { Detect(); });
}

void IssueDetectSystem::Detect() {
    constexpr int Lull = 3;  // An attack is over after this many seconds without a hit.
    if (!_guide.EnableIssueDetect()) return;
    _issueList.clear();
    for (const IssueData* issue :
         {DetectHeadquarterLevelUp(), DetectBuildingHurt(), DetectIdleGroup(), DetectEnemies()}) {
        if (issue) _issueList.push_back(issue);
    }
    const Fix now = _match.Read<GameTimer>().CurrentTime();
    std::erase_if(_lastHits, [&](const auto& hit) { return hit.second < now - Lull; });
    GetScope().Need<EventBus>().Dispatch<SEND_GAME_ISSUE_LIST>(std::as_const(_issueList));
}

const IssueData* IssueDetectSystem::DetectHeadquarterLevelUp() {
    if (!_match.Requests().CanHeadquarterLevelUp()) return nullptr;
    const TileIndex hall = _match.Read<BuildingModel>().GetHeadquarter(LocalPlayer)->index;
    _headquarterLevelUp.Indexs.assign(1, MapAlgorithms::GetTilePositionByTileIndex(hall));
    return &_headquarterLevelUp;
}

const IssueData* IssueDetectSystem::DetectBuildingHurt() {
    const BuildingDao* hall = _match.Read<BuildingModel>().GetHeadquarter(LocalPlayer);
    _buildingHurt.Indexs.clear();
    _buildingHurt.hallHealth.reset();
    for (const auto& [building, time] : _lastHits) {
        const bool isHall = hall && hall->index == building;
        if (isHall && hall->health == hall->MaxHealth()) continue;  // The hall has healed, so the attack is over.
        _buildingHurt.Indexs.push_back(MapAlgorithms::GetTilePositionByTileIndex(building));
        if (isHall && hall->health > 0) _buildingHurt.hallHealth = PercentLeft(*hall);
    }
    if (_buildingHurt.hallHealth)  // While the hall is hit, a tap on the alarm shows only the hall.
        _buildingHurt.Indexs.assign(1, MapAlgorithms::GetTilePositionByTileIndex(hall->index));
    return OrNone(_buildingHurt);
}

const IssueData* IssueDetectSystem::DetectIdleGroup() {
    constexpr int Rest = 4;
    const Fix now = _match.Read<GameTimer>().CurrentTime();
    const SoldierGroupDao* idle = nullptr;
    if (_buildingHurt.hallHealth) {
        const auto groups = _match.Read<SoldierModel>().GetPlayerSoldierGroupList();
        const auto found = std::ranges::find_if(groups, [this](const auto* group) { return IsIdle(*group); });
        if (found != groups.end()) idle = *found;
    }
    if (!idle) _allFoughtAt = now;
    if (now - _allFoughtAt < Rest) return nullptr;
    _idleGroup.soldierGroup = idle->Key();
    _idleGroup.Indexs = _buildingHurt.Indexs;
    return &_idleGroup;
}

bool IssueDetectSystem::IsIdle(const SoldierGroupDao& group) const {
    const auto& soldiers = _match.Read<SoldierBehaviourSystem>();
    const auto& world = _match.Read<World>();
    bool lives = false;
    for (const SoldierDao* soldier : group.soldiers) {
        const Entity entity = soldiers.GetSoldierEntityById(soldier->soldier_id);
        const auto* behaviour = world.TryGet<const SoldierBehaviourComponentData>(entity);
        if (!behaviour) continue;
        if (behaviour->State != SoldierState::IDLE || world.Get<const WalkComponentData>(entity).Walking) return false;
        lives = true;
    }
    return lives;
}

// Finds the last enemies of a wave. Returns null while the wave still brings more.
const IssueData* IssueDetectSystem::DetectEnemies() {
    _enemies.Indexs.clear();
    if (_match.Read<EnemyController>().SpawnerCount() > 0) return nullptr;
    for (const Vector3d& enemy : _match.Read<EnemyAlertSystem>().RemainingEnemyList())
        _enemies.Indexs.push_back(enemy.ToVector3());
    return OrNone(_enemies);
}

const IssueData* IssueDetectSystem::DetectBuildingNeedRepair() {
    using enum BuildingStateType;
    _needRepair.Indexs.clear();
    for (const BuildingDao* building : _match.Read<BuildingModel>().GetBuildingList()) {
        const BuildingStateType state = building->building_state;
        const bool stands = state == BUILD_FINISHED || state == WAIT_UPGRADING || state == UPGRADING;
        if (stands && building->health < building->MaxHealth() && _match.Read<MatchSetup>().IsSelf(building->player_id))
            _needRepair.Indexs.push_back(MapAlgorithms::GetTilePositionByTileIndex(building->index));
    }
    return OrNone(_needRepair);
}

const IssueData* IssueDetectSystem::DetectResourceFull(const std::string& key) {
    const auto& stock = _match.Read<ResourceModel>();
    if (stock.GetResourceLeftByKey(key, false) < stock.GetResourceCapacity(key)) return nullptr;
    _resourceFull.resourceKey = key;
    return &_resourceFull;
}
