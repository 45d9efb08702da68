#include "view/building/building_selection.h"

#include "sim/building/building_model.h"
#include "sim/match/match_view.h"
#include "view/building/buildings.h"
#include "view/guide/guide_events.h"
#include "view/ui/framework/camera/camera_holder.h"

BuildingSelection::BuildingSelection(Scope& scene)
    : _events(scene.Need<EventBus>()),
      _town(scene.Need<MatchView>().Read<BuildingModel>()),
      _buildings(scene.Need<Buildings>()),
      _camera(scene.Need<CameraHolder>()) {}

void BuildingSelection::Select(Building* building) {
    Building* last = Selected();
    if (building == last) return;
    _selected = building;
    _life = building ? OwnerRef(*building) : OwnerRef();
    if (last) {
        last->OnSelection(false);
        if (const BuildingDao* record = _town.GetBuildingDaoByIndex(last->Tile()))
            _events.Dispatch<ON_BUILDING_UNSELECTED>(*record);
    }
    if (!building || Selected() != building) return;  // A listener may have changed the selection.
    if (!_camera.IsHeld()) _camera.ForcedCameraFocusOn(building->Position(), true);
    building->OnSelection(true);
    if (const BuildingDao* record = _town.GetBuildingDaoByIndex(building->Tile()))
        _events.Dispatch<ON_BUILDING_SELECTED>(*record);
}

void BuildingSelection::SelectAt(TileIndex tile) {
    Building* building = _buildings.Find(tile);
    if (!building) return;
    Select(nullptr);
    building->OnClick();
    Select(building);
}
