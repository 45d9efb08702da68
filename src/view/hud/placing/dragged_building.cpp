#include "view/hud/placing/dragged_building.h"

#include <algorithm>

#include "engine/screen/input.h"
#include "engine/template/templates.h"
#include "engine/ui/core/canvases.h"
#include "sim/building/placement_rules.h"
#include "sim/data/localization.h"
#include "sim/match/building_requests.h"
#include "sim/match/match_view.h"
#include "view/hud/placing/building_placement.h"
#include "view/hud/placing/placing_events.h"
#include "view/settings/settings_util.h"
#include "view/ui/framework/camera/camera_events.h"
#include "view/ui/framework/camera/camera_util.h"
#include "view/ui/framework/screens/back_key.h"
#include "view/ui/widgets/hints/hint_view.h"

Ref<DraggedBuilding> DraggedBuilding::Take(Scope& scene, const BuildingConfig& building, const PointerData& finger) {
    Object& land = scene.Need<BuildingPlacement>().GetObject();
    const Ref<Object> object = scene.Need<Templates>().Instantiate("building_placeholder", land);
    BuildingPlaceHolder& shown = *object->Get<BuildingPlaceHolder>();
    shown.config = &building;
    shown.InitByWidth(building.width, 0, 0, false);
    const Ref<DraggedBuilding> dragged = object->Add<DraggedBuilding>();
    dragged->_finger = finger;
    dragged->MoveToFinger();
    return dragged;
}

void DraggedBuilding::Created() {
    GetScope().Need<EventBus>().Listen<ON_CANCEL_BUILD_BUILDING>(*this, [this] { PutBack(); });
    GetScope().Need<BackKey>().pressedBeside.Listen(*this, [this] { PutBack(); });
}

void DraggedBuilding::PutBack() {
    _state = State::PutBack;
    GetObject().Destroy();
}

// Polls the finger itself, because the list where the drag began may be closed by now.
void DraggedBuilding::Updated() {
    if (_state != State::Held) return;
    const bool isHeld = FollowFinger();
    if (!GetScope().Need<Canvases>().Raycast(_finger.position)) MoveToFinger();
    if (!isHeld) Drop();
}

// Updates the finger's position. Returns false once the finger has lifted.
bool DraggedBuilding::FollowFinger() {
    const auto& input = GetScope().Need<Input>();
    if (_finger.finger == PointerData::Mouse) {
        _finger.position = input.mousePosition;
        return input.mouseHeld;
    }
    const auto touch = std::ranges::find(input.touches, _finger.finger, &Touch::finger);
    if (touch == input.touches.end()) return false;
    _finger.position = touch->position;
    return touch->phase != TouchPhase::Ended && touch->phase != TouchPhase::Canceled;
}

void DraggedBuilding::MoveToFinger() {
    const Vector3 point = GetScope().Get<CameraUtil>().GetScreenWorldPosition(_finger.position, 1);
    GetObject().Get<BuildingPlaceHolder>()->MoveTo(MapAlgorithms::GetTileIndexByPosition(point));
}

void DraggedBuilding::Drop() {
    _state = State::Dropped;
    const BuildingPlaceHolder& shown = *GetObject().Get<BuildingPlaceHolder>();
    MatchView& match = GetScope().Need<MatchView>();
    if (match.IsPlayBack()) {
        PutBack();
        return HintView::ShowHint(GetScope(), "playback_only_watch");
    }
    const bool isInStock = match.Requests().HasTowerInStock(*shown.config);
    if (isInStock && match.Read<MapGrid>().IsTileUnlocked(shown.Index())) return StartPlacing();
    PlacementConflicts conflicts;
    match.Read<PlacementRules>().IsTileCanBuild(shown.Index(), shown.config->building_type, &conflicts);
    const auto& texts = GetScope().Need<Localization>();
    HintView::ShowHintText(GetScope(), isInStock ? conflicts.Headline(texts) : texts.Translate("暂无可用的建造点数"));
    PutBack();
}

// Begins the placement. Unless the building mode is DragMove, the camera first moves to the building.
void DraggedBuilding::StartPlacing() {
    const BuildingPlaceHolder& shown = *GetObject().Get<BuildingPlaceHolder>();
    const auto begin = [self = Ref(*this), &placement = GetScope().Need<BuildingPlacement>(), &building = *shown.config,
                        tile = shown.Index()] {
        if (!self || self->_state != State::Dropped) return;  // The drag was cancelled.
        self->PutBack();
        placement.InitBuildingPlaceHolder(building, tile);
    };
    using enum SettingsUtil::BuildingOperationMode;
    if (GetScope().Need<SettingsUtil>().GetUserSettings().BuildingMode == DragMove) return begin();
    const CameraFocusOnPositionArg focus = {.Position = MapAlgorithms::GetTilePositionByTileIndex(shown.Index()),
                                            .FinishedCall = begin};
    GetScope().Need<EventBus>().Dispatch<CAMERA_FOCUS_ON_POSITION>(focus);
}
