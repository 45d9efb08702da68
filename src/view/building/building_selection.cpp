#include "view/building/building_selection.h"

#include "engine/base/scope.h"
#include "view/building/building.h"
#include "view/ui/framework/camera/camera_events.h"

BuildingSelection::BuildingSelection(Scope& scene) : _events(scene.Need<EventBus>()) {}

void BuildingSelection::Select(Building* building) {
    Building* last = Selected();
    if (building == last) return;
    _selected = building;
    _life = building ? OwnerRef(*building) : OwnerRef();
    if (last) last->OnSelection(false);
    if (!building) return;
    const CameraFocusOnPositionArg focus = {.Position = building->Position(), .Animate = true};
    _events.Dispatch<CAMERA_FOCUS_ON_POSITION>(focus);
    building->OnSelection(true);
}
