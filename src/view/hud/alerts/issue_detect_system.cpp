#include "view/hud/alerts/issue_detect_system.h"

#include <fmt/format.h>

#include "sim/building/building_events.h"
#include "sim/building/building_model.h"
#include "sim/building/resource_model.h"
#include "sim/core/game_timer.h"
#include "sim/data/localization.h"
#include "sim/ecs/enemies/enemy_alert_system.h"
#include "sim/match/building_requests.h"
#include "sim/match/match_view.h"
#include "view/building/building_selection.h"
#include "view/guide/guide_system.h"
#include "view/ui/framework/timers/match_timers.h"

std::string IssueData::GetDescText(const Scope& scene) const {
    const auto& texts = scene.Need<Localization>();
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
    if (!_guide.EnableIssueDetect()) return;
    std::vector<IssueData> issues;
    for (std::optional<IssueData>& issue :
         std::array{DetectHeadquarterLevelUp(), DetectBuildingHurt(), DetectEnemies()}) {
        if (issue) issues.push_back(std::move(*issue));
    }
    const Fix now = _match.Read<GameTimer>().CurrentTime();
    std::erase_if(_lastHits, [&](const auto& hit) { return hit.second < now - Fix::One; });
    GetScope().Need<EventBus>().Dispatch<SEND_GAME_ISSUE_LIST>(std::as_const(issues));
}

std::optional<IssueData> IssueDetectSystem::DetectHeadquarterLevelUp() const {
    if (!_match.Requests().CanHeadquarterLevelUp()) return {};
    const TileIndex hall = _match.Read<BuildingModel>().GetHeadquarter(LocalPlayer)->index;
    return IssueData{
        .Type = IssueType::HeadquarterLevelUp, .Indexs = {MapAlgorithms::GetTilePositionByTileIndex(hall)}, .Count = 1};
}

std::optional<IssueData> IssueDetectSystem::DetectBuildingHurt() const {
    if (_lastHits.empty()) return {};
    IssueData issue = {.Type = IssueType::BuildingHurt, .Count = int(_lastHits.size())};
    for (const auto& [building, time] : _lastHits)
        issue.Indexs.push_back(MapAlgorithms::GetTilePositionByTileIndex(building));
    return issue;
}

std::optional<IssueData> IssueDetectSystem::DetectEnemies() const {
    const std::vector<Vector3d>& enemies = _match.Read<EnemyAlertSystem>().RemainingEnemyList();
    if (enemies.empty()) return {};
    IssueData issue = {.Type = IssueType::EnemyPosition, .Count = int(enemies.size())};
    for (const Vector3d& enemy : enemies) issue.Indexs.push_back(enemy.ToVector3());
    return issue;
}

std::optional<IssueData> IssueDetectSystem::DetectBuildingNeedRepair() const {
    using enum BuildingStateType;
    IssueData issue = {.Level = IssueLevel::Medium, .Type = IssueType::BuildingNeedRepair};
    for (const BuildingDao* building : _match.Read<BuildingModel>().GetBuildingList()) {
        const BuildingStateType state = building->building_state;
        const bool stands = state == BUILD_FINISHED || state == WAIT_UPGRADING || state == UPGRADING;
        if (stands && building->health < building->MaxHealth() && _match.Read<MatchSetup>().IsSelf(building->player_id))
            issue.Indexs.push_back(MapAlgorithms::GetTilePositionByTileIndex(building->index));
    }
    issue.Count = int(issue.Indexs.size());
    return issue.Count > 0 ? std::optional(issue) : std::nullopt;
}

std::optional<IssueData> IssueDetectSystem::DetectResourceFull(const std::string& key) const {
    const auto& stock = _match.Read<ResourceModel>();
    if (stock.GetResourceLeftByKey(key, false) < stock.GetResourceCapacity(key)) return {};
    return IssueData{.Clickable = false,
                     .Level = IssueLevel::Medium,
                     .Type = IssueType::ResourceFull,
                     .Count = 1,
                     .resourceKey = key};
}
