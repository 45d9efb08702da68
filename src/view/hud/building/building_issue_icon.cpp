#include "view/hud/building/building_issue_icon.h"

#include "engine/motion/tweens.h"
#include "sim/building/building_model.h"
#include "sim/match/match_view.h"
#include "view/hud/building/building_modify_view.h"
#include "view/ui/framework/camera/camera_events.h"

static void AskUpgrade(Scope& scene, TileIndex index) {
    const BuildingDao* building = scene.Need<MatchView>().Read<BuildingModel>().GetBuildingDaoByIndex(index);
    if (!building || building->damaged) return;
    const bool isWall = building->config->building_type == BuildingTypeType::WALL;
    (isWall ? BuildingOperations::AskUpgradeAll : BuildingOperations::AskUpgrade)(scene, index);
}

void BuildingIssueIcon::DoUpgrade() {
    constexpr float Seconds = 0.25f;  // The duration of the camera's move.
    Scope& scene = GetScope();
    const CameraFocusOnPositionArg focus = {.Position = MapAlgorithms::GetTilePositionByTileIndex(_building)};
    scene.Need<EventBus>().Dispatch<CAMERA_FOCUS_ON_POSITION>(focus);
    const auto ask = [&scene, building = _building] { AskUpgrade(scene, building); };
    scene.Need<Tweens>().After(scene, Seconds, ask).Unscaled();
}
