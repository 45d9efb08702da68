#include "view/lessons/steps/building_steps.h"

#include "engine/app/app.h"
#include "engine/object/scenes.h"
#include "sim/data/lookups/match_tables.h"
#include "view/guide/guide_events.h"
#include "view/guide/guide_finger.h"
#include "view/guide/guide_moving_finger.h"
#include "view/hud/placing/building_placement.h"
#include "view/hud/placing/guide_cover_area.h"
#include "view/hud/placing/placing_events.h"
#include "view/hud/placing/wall_place_holder.h"
#include "view/settings/settings_util.h"
#include "view/ui/framework/camera/camera_util.h"

namespace {

constexpr Color WayColor = Color::Hex(0xFFF6D8);

Object& MarkTiles(Object& area, TileIndex tile, int width) {
    area.SetPosition(GuideStage::PositionOf(tile));
    area.Get<GuideCoverArea>()->SetPlaceHolder(tile, width);
    return area;
}

}  // namespace

void GuideStepBuildBuilding::OnEnter() {
    const auto& [key, tile] = _wanted;
    GuideStage& stage = Stage();
    if (stage.Stands(key, tile)) {
        finished = true;
        return;
    }
    if (!stage.PlaceHolder()) {
        breaked = true;
        return;
    }
    if (_cameraFocus || MustSee(tile)) stage.FocusOn(tile);
    const BuildingConfig* building = stage.match.Read<MatchTables>().Of(LocalPlayer).Get<BuildingConfig>().Find(key);
    Object& area = MarkTiles(Show("guide_building_area", stage.Town()), tile, building ? building->width : 1);
    Show("guide_arrow", stage.hud.PanelHolder).Get<GuideFinger>()->followTarget = area;
    _lineMaterial.Set("_Width", 0.5f);
    On<ON_DRAW>([this](DrawList& list) { DrawWay(list); });

    On<UPDATE_BUILDING_PLACE_HOLDER>([this](const PlaceHolderArg& placed) {
        if (_wanted.Is(placed.config.key, placed.index)) finished = true;
    });
    On<EXIT_BUILDING_PLACE_HOLDER>([this] { breaked = true; });
}

// True if the building mode is DragMove and the tile is off the screen.
bool GuideStepBuildBuilding::MustSee(TileIndex tile) const {
    using enum SettingsUtil::BuildingOperationMode;
    Scope& scene = Stage().scene;
    const auto& view = scene.Get<CameraUtil>();
    const Vector3 pixel = view.WorldToScreenPoint(GuideStage::PositionOf(tile));
    return scene.Need<SettingsUtil>().GetUserSettings().BuildingMode == DragMove &&
           view.AdjustInsideScreenPosition({pixel.x, pixel.y});
}

void GuideStepBuildBuilding::OnBackEnter() {
    if (Stage().Stands(_wanted.BuildingKey, _wanted.BuildingIndex))
        breaked = true;
    else
        OnEnter();
}

void GuideStepBuildBuilding::DrawWay(DrawList& list) {
    const Ref<BuildingPlaceHolder> placeHolder = Stage().PlaceHolder();
    if (!placeHolder) return;
    const Vector3 points[] = {placeHolder->GetObject().Position(), GuideStage::PositionOf(_wanted.BuildingIndex)};
    _line.Replace(LineAlong(points, false, WayColor));
    list.Draw(_line, _lineMaterial, {});
}

void GuideStepClickBuildConfirmButton::OnEnter() {
    if (Stage().Stands(_wanted.BuildingKey, _wanted.BuildingIndex)) {
        finished = true;
        return;
    }
    GuideStepFingerClickButtonWithTooltip::OnEnter();
    On<EXIT_BUILDING_PLACE_HOLDER>([this] {
        if (!finished) breaked = true;
    });
}

void GuideStepClickBuildConfirmButton::OnBackEnter() {
    if (Stage().Stands(_wanted.BuildingKey, _wanted.BuildingIndex))
        breaked = true;
    else
        GuideStepFingerClickButtonWithTooltip::OnBackEnter();
}

void GuideStepClickBuildConfirmButton::OnUpdate() {
    if (finished) return;
    const auto& [key, tile] = _wanted;
    const Ref<BuildingPlaceHolder> placeHolder = Stage().PlaceHolder();
    const bool isElsewhere =
        placeHolder && ParentKey == -1 && placeHolder->config->key == key && placeHolder->Index() != tile;
    if (!placeHolder || isElsewhere) breaked = true;
}

bool WallStep::CanBuildWall(std::span<const TileIndex> pieces) const {
    return std::ranges::equal(pieces, _wallIndexes);
}

void WallStep::HoldView(bool animated) {
    _line.emplace(Stage().scene).DrawLine(_wallIndexes);
    Stage().LockMoving(true);
    Stage().camera.LockCameraRotationAs({}, animated);
}

void WallStep::OnBreak() {
    GuideStepFingerClickButtonWithTooltip::OnBreak();
    if (!_line) return;
    _line.reset();
    Stage().LockMoving(false);
    Stage().camera.UnlockCameraRotation();
}

void GuideStepBuildWall::OnEnter() {
    PointWithTip();
    if (finished || breaked) return;
    for (const GuideMarkType arrow : {GuideMarkType::WallOperationArrowLeft, GuideMarkType::WallOperationArrowRight,
                                      GuideMarkType::WallOperationArrowUp, GuideMarkType::WallOperationArrowDown}) {
        const Ref<GuideMark> mark = FindMark(arrow);
        if (mark && arrow != markType)
            mark->GetObject().GetWithin<Button>()->SetInteractable(false, "guide_at_the_hand");
    }
    HoldView(true);
    On<HIDE_WALL_PLACE_HOLDER>([this] {
        if (!finished) breaked = true;
    });
    On<WALL_PLACE_HOLDER_CHANGED>([this](const std::vector<TileIndex>& pieces) {
        if (CanBuildWall(pieces)) finished = true;
    });
    const auto wall = Stage().scene.Need<Scenes>().Find<WallPlaceHolder>();
    if (!wall)
        breaked = true;  // The player is no longer placing a wall.
    else if (wall->CanConfirm())
        finished = true;  // The wall is already complete.
}

void GuideStepConfirmBuildWall::OnEnter() {
    GuideStepFingerClickButtonWithTooltip::OnEnter();
    if (finished || breaked) return;
    HoldView(false);
    On<WALL_PLACE_HOLDER_CHANGED>([this](const std::vector<TileIndex>& pieces) {
        if (!CanBuildWall(pieces)) breaked = true;
    });
}

void GuideStepDragBuildDefenceTower::OnEnter() {
    MarkTiles(Show("guide_building_area", Stage().Town()), _targetIndex, 2);
    const Ref<GuideMark> button = FindMark(GuideMarkType::SoldierMoveButton);
    if (!button) {
        breaked = true;
        return;
    }
    auto& finger = *Show("guide_moving_finger", Stage().hud.PanelHolder).Get<GuideMovingFinger>();
    finger.startTarget = {button->GetObject()};
    finger.endTarget = {GuideStage::PositionOf(_targetIndex)};
    finger.moveTime = 1.5f;
    AnswerTaps("guide_drag_the_card");
}

// Moves the view back, because the player has cancelled the building and may have looked elsewhere.
void GuideStepDragBuildDefenceTower::OnBackEnter() {
    Stage().FocusOn(_targetIndex);
    Stage().LockMoving(true);
    OnEnter();
}

void GuideStepDragBuildDefenceTower::OnUpdate() {
    const Ref<BuildingPlaceHolder> placeHolder = Stage().PlaceHolder();
    if (placeHolder && placeHolder->config->key == _key) finished = true;
}

void GuideStepMoveBuildingPlaceHolderToIfDragMode::Act() {
    Stage().scene.Need<BuildingPlacement>().MoveBuildingPlaceHolder(_targetIndex);
}

void GuideStepCloseBuildingPlaceholder::Act() { Stage().events.Dispatch<ON_CANCEL_BUILD_BUILDING>(); }

void GuideStepSetBphConfirmInteractable::Act() {
    Stage().guide.CanConfirmBph = _confirmInteractable;
    Stage().guide.CanCancelBph = _cancelInteractable;
    if (!_confirmInteractable) Stage().events.Ask<ON_DISABLE_BPH_CONFIRM_BTN>();
    if (_cancelInteractable)
        Stage().events.Dispatch<ON_ENABLE_BHP_CANCEL_BTN>();
    else
        Stage().events.Dispatch<ON_DISABLE_BPH_CANCEL_BTN>();
}

void GuideStepControlBuildingList::Act() {
    Stage().guide.BuildingKeyList = _buildingKeys;
    const Ref<BuildingPlaceHolder> placeHolder = Stage().PlaceHolder();
    if (placeHolder && !_buildingKeys.contains(placeHolder->config->key))
        Stage().events.Dispatch<ON_CANCEL_BUILD_BUILDING>();
}
