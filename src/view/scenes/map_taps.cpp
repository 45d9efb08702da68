#include "view/scenes/map_taps.h"

#include "engine/ui/core/pointers.h"
#include "sim/building/building_controller.h"
#include "sim/match/match_view.h"
#include "view/building/building_selection.h"
#include "view/building/buildings.h"
#include "view/hud/map/fog_searcher_confirm_view.h"
#include "view/hud/placing/building_placement.h"
#include "view/hud/status/natural_resource_views.h"
#include "view/map/natural_resources.h"
#include "view/panels/start/game_start_view.h"
#include "view/scenes/figure_intros.h"
#include "view/ui/framework/camera/camera_util.h"
#include "view/ui/framework/input/touch_events_listener.h"
#include "view/ui/framework/screens/ui_view_system.h"

MapTaps::MapTaps(Scope& scene)
    : _scene(scene),
      _camera(scene.Get<CameraUtil>()),
      _placement(scene.Need<BuildingPlacement>()),
      _views(scene.Need<UIViewSystem>()),
      _buildings(scene.Need<Buildings>()),
      _selection(scene.Get<BuildingSelection>()),
      _plants(scene.Need<NaturalResources>()) {
    scene.Need<Pointers>().pressed.Listen(*this, [this](const PointerData&) {
        _closesIntro =
            _views.IsViewVisible<NaturalResourceIntroView>() || _views.IsViewVisible<ResourceRemoveConfirmView>();
    });
    scene.Need<TouchEventsListener>().ListenClickGesture(*this, [this](Vector2 pixel) {
        OnClick(pixel);
        return false;  // Other listeners may use the click, too.
    });
}

void MapTaps::OnClick(Vector2 pixel) {
    if (_placement.OnClick(pixel) || _views.IsInBuildOrModifyState()) return;
    Building* building = _buildings.FindAlong(_camera.ScreenPointToRay(pixel));
    const TileIndex tile = MapAlgorithms::GetTileIndexByPosition(_camera.GetScreenWorldPosition(pixel, 1));
    const bool isFog = !_scene.Need<MatchView>().Read<MapGrid>().IsTileUnlocked(tile);
    if (isFog && _views.IsViewVisible<GameStartView>()) return;  // It is explored once the town has begun.
    if (building) {
        building->OnClick();
    } else if (!FogSearch::OnClick(_scene, tile) && (!_closesIntro || AsksAboutAnother(tile))) {
        _introduced = tile;
        _plants.OnClick(tile);
        constexpr float OnIt = 0.5f, BesideIt = 1;
        if (!OnClickFigure(_scene, pixel, OnIt) && !OnClickNaturalResource(_scene, tile))
            OnClickFigure(_scene, pixel, BesideIt);
    }
    _selection.Select(building);
}

bool MapTaps::AsksAboutAnother(TileIndex tile) const {
    return tile != _introduced && _scene.Need<MatchView>().Read<BuildingController>().GetRemovableNrResource(tile);
}
