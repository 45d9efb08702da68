#include "view/hud/building/building_issue_icon.h"

#include "engine/motion/tweens.h"
#include "sim/building/building_model.h"
#include "sim/match/match_view.h"
#include "view/hud/building/building_modify_view.h"
#include "view/ui/framework/camera/camera_events.h"

void BuildingIssueIcon::DoUpgrade() {
    constexpr float Seconds = 0.25f;  // Until the view is nearly there.
    const CameraFocusOnPositionArg focus = {.Position = MapAlgorithms::GetTilePositionByTileIndex(_building)};
    GetScope().Need<EventBus>().Dispatch<CAMERA_FOCUS_ON_POSITION>(focus);
    GetScope().Need<Tweens>().After(*this, Seconds, [this] { AskUpgrade(); }).Unscaled();
}

void BuildingIssueIcon::AskUpgrade() const {
    const BuildingDao* building = GetScope().Need<MatchView>().Read<BuildingModel>().GetBuildingDaoByIndex(_building);
    if (!building || building->damaged) return;
    const bool isWall = building->config->building_type == BuildingTypeType::WALL;
    (isWall ? BuildingOperations::AskUpgradeAll : BuildingOperations::AskUpgrade)(GetScope(), _building);
}
