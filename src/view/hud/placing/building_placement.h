#pragma once

#include <optional>

#include "engine/screen/input.h"
#include "view/hud/placing/place_choice.h"
#include "view/hud/placing/placement_preview.h"
#include "view/hud/placing/placing_view.h"
#include "view/hud/placing/wall_place_holder.h"
#include "view/ui/framework/screens/panel_base.h"

class CameraUtil;
class Colliders;
class SettingsUtil;

// Lets the player place new buildings: scene.Need<BuildingPlacement>().
class BuildingPlacement : public Component {
public:
    explicit BuildingPlacement(Scope& scene);

    // Begins to place a building near `start`. Without `start`, the game proposes a place.
    void InitBuildingPlaceHolder(const BuildingConfig& config, std::optional<TileIndex> start = {});

    // Null while nothing is being placed. Also null while the player extends a wall.
    Ref<BuildingPlaceHolder> PlaceHolder() const { return _placeHolder; }

    // Moves the building, for a lesson. Does nothing unless the building mode is DragMove.
    void MoveBuildingPlaceHolder(TileIndex tile);

    // Moves the building to the tapped place. False while nothing is being placed.
    bool OnClick(Vector2 pixel);

private:
    void Updated() override;

    bool IsDragMode() const;
    PlaceChoice Choice() const;
    void MoveTo(TileIndex tile);
    void TellWhyNot(TileIndex tile) const;
    void MoveToFirstPlace();
    bool MoveToNearestPlace();
    void TellOfNoPlace();
    void Evaluate(TileIndex tile);
    void FollowCamera();
    void KeepInView();
    void BringIntoView();

    bool OnTouchEvents(const Touch& touch);
    bool BeginDrag(Vector2 pixel);
    void DropWhereWanted(TileIndex tile);

    void OnConfirm();
    void GoOn(const BuildingConfig& config);
    void Finish();
    void LayWall();
    void OnCancel();
    void EndPlaceHolder();

    MatchView& _match;
    const FrameClock& _clock;
    const SettingsUtil& _settings;
    const CameraUtil& _cameraUtil;
    const Colliders& _colliders;
    const EventBus& _events;
    const GuideSystem& _guide;
    const LayerMask _placeHolderLayer;
    PlacingView _view;
    PlacementPreview _preview;

    Ref<BuildingPlaceHolder> _placeHolder;
    Ref<WallPlaceHolder> _wall;
    Ref<PanelBase> _intro;
    double _lastEvaluation = 0;           // Unscaled seconds.
    TileIndex _middle;                    // The last known middle of the view.
    std::optional<Vector2> _dragOffset;   // From the dragging finger to the building's middle.
    TileIndex _dragStart;                 // Where the building was when that drag began.
    std::optional<Vector2> _tap;          // Where the finger went down. Null once it has moved.
    std::optional<TileIndex> _lastIndex;  // Where the last building was placed; null for the first.
};
