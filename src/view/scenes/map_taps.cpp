#include "view/scenes/map_taps.h"

#include "view/building/buildings.h"
#include "view/map/natural_resources.h"
#include "view/ui/framework/camera/camera_util.h"
#include "view/ui/framework/input/touch_events_listener.h"

MapTaps::MapTaps(Scope& scene) : _scene(scene) {
    scene.Need<TouchEventsListener>().ListenClickGesture(*this, [this](Vector2 pixel) {
        OnClick(pixel);
        return false;  // Others may still want the click.
    });
}

void MapTaps::OnClick(Vector2 pixel) {
    const auto& camera = _scene.Get<CameraUtil>();
    if (Building* building = _scene.Need<Buildings>().FindAlong(camera.ScreenPointToRay(pixel))) {
        building->OnClick();
        if (_selected != building->Tile()) building->OnSelection();
        _selected = building->Tile();
        return;
    }
    _selected.reset();
    const Vector3 ground = camera.GetScreenWorldPosition(pixel, 1);
    _scene.Need<NaturalResources>().OnClick(MapAlgorithms::GetTileIndexByPosition(ground));
}
