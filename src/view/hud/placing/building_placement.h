#pragma once

#include <optional>

#include "engine/screen/input.h"
#include "view/hud/placing/placement_preview.h"
#include "view/hud/placing/wall_place_holder.h"
#include "view/ui/framework/screens/panel_base.h"

class CameraHolder;
class CameraUtil;
class Colliders;
class SettingsUtil;

// Lets the player choose a place for a new building, and then for the next one: scene.Need<BuildingPlacement>(). As he
// has set it, he drags the building or it stays in the middle of the screen while he moves the map. A wall goes on from
// there piece by piece.
class BuildingPlacement : public Component {
public:
    explicit BuildingPlacement(Scope& scene);

    // In place of what he is placing. It begins at `start` if the player drags buildings, else in the middle of the
    // view. Outside of lessons that is the nearest place where it can stand, and the view goes with it.
    void InitBuildingPlaceHolder(const BuildingConfig& config, std::optional<TileIndex> start = {});

    // None while nothing is placed.
    Ref<BuildingPlaceHolder> PlaceHolder() const { return _placeHolder; }

    // For lessons: only where he drags it.
    void MoveBuildingPlaceHolder(TileIndex tile);

    // False when he is placing nothing, and the tap is for others.
    bool OnClick(Vector2 pixel);

private:
    void Updated() override;

    bool IsDragMode() const;
    TileIndex TileAt(Vector2 pixel) const;
    TileIndex PlaceNear(TileIndex tile) const;
    void MoveTo(TileIndex tile);
    void MoveToFreePlace();
    void FocusOn(Vector3 position);
    void Evaluate(TileIndex tile);
    void FollowCamera();
    void KeepOnScreen();

    bool OnTouchEvents(const Touch& touch);
    bool BeginDrag(Vector2 pixel);

    void OnConfirm();
    void GoOn(const BuildingConfig& config);
    void LayWall();
    void OnCancel();
    void EndPlaceHolder();

    MatchView& _match;
    const FrameClock& _clock;
    const SettingsUtil& _settings;
    const CameraUtil& _view;
    const Colliders& _colliders;
    CameraHolder& _camera;
    const EventBus& _events;
    const GuideSystem& _guide;
    const LayerMask _placeHolderLayer;
    PlacementPreview _preview;

    Ref<BuildingPlaceHolder> _placeHolder;
    Ref<WallPlaceHolder> _wall;
    Ref<PanelBase> _intro;
    double _lastEvaluation = 0;           // Unscaled.
    TileIndex _middle;                    // Of the view.
    std::optional<Vector2> _dragOffset;   // From the finger that drags it to its middle.
    std::optional<TileIndex> _lastIndex;  // Where he placed the one before, as long as he goes on.
};
