#pragma once

#include <optional>
#include <string>
#include <unordered_map>
#include <vector>

#include "engine/event/event_bus.h"
#include "engine/object/component.h"
#include "sim/math/vectord.h"

class GuideSystem;
class MatchView;
struct SoldierGroupDao;

enum class IssueType {
    BuildingHurt = 0,
    BuildingNeedRepair = 1,
    ResourceFull = 2,
    HeadquarterLevelUp = 3,
    EnemyPosition = 4,
    IdleGroup = 5
};
enum class IssueLevel { High, Medium };

// A problem or a chance to which the game draws the player's attention.
struct IssueData {
    bool Clickable = true;  // Whether a tap on the issue moves the view to its place.
    IssueLevel Level = IssueLevel::High;
    IssueType Type = IssueType::BuildingHurt;
    std::vector<Vector3> Indexs;
    int Count = 0;
    std::string resourceKey;        // The resource whose store is full.
    std::optional<int> hallHealth;  // In percent, if the hall is being hit.
    std::string soldierGroup;       // The key of a group that stands idle.

    std::string GetDescText(const Scope& scene) const;

    // Whether a tap also selects the building at the issue's place.
    bool ClickSelectBuilding() const {
        using enum IssueType;
        return Type != ResourceFull && Type != EnemyPosition && Type != IdleGroup;
    }
    void OnFocusOnPosition(Scope& scene, Vector3 position) const;
};

// The issues that IssueDetectSystem has found. Copy an issue to keep it.
struct SEND_GAME_ISSUE_LIST : EventWith<const std::vector<const IssueData*>> {};

// Looks for what a player could overlook, such as buildings under attack or idle soldiers.
class IssueDetectSystem : public Component {
public:
    explicit IssueDetectSystem(Scope& scene);

    // Look for issues that SEND_GAME_ISSUE_LIST leaves out. Return null if there is no problem.
    const IssueData* DetectBuildingNeedRepair();
    const IssueData* DetectResourceFull(const std::string& key);

private:
    void Started() override;
    void Detect();
    const IssueData* DetectHeadquarterLevelUp();
    const IssueData* DetectBuildingHurt();
    const IssueData* DetectIdleGroup();
    bool IsIdle(const SoldierGroupDao& group) const;
    const IssueData* DetectEnemies();

    MatchView& _match;
    const GuideSystem& _guide;
    IssueData _headquarterLevelUp = {.Type = IssueType::HeadquarterLevelUp, .Count = 1};
    IssueData _buildingHurt = {.Type = IssueType::BuildingHurt};
    IssueData _idleGroup = {.Type = IssueType::IdleGroup, .Count = 1};
    IssueData _enemies = {.Type = IssueType::EnemyPosition};
    IssueData _needRepair = {.Level = IssueLevel::Medium, .Type = IssueType::BuildingNeedRepair};
    IssueData _resourceFull = {
        .Clickable = false, .Level = IssueLevel::Medium, .Type = IssueType::ResourceFull, .Count = 1};
    std::vector<const IssueData*> _issueList;
    std::unordered_map<TileIndex, Fix> _lastHits;  // The time of the last hit on each building under attack.
    Fix _allFoughtAt;                              // The time of the last check that found no idle group.
};
