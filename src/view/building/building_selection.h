#pragma once

#include "engine/base/owner.h"
#include "sim/math/vectord.h"

class Building;
class BuildingModel;
class Buildings;
class CameraHolder;
class EventBus;
class Scope;

// The building that the player has selected: scene.Get<BuildingSelection>().
class BuildingSelection {
public:
    explicit BuildingSelection(Scope& scene);

    // Moves the camera to a newly selected building, unless the view is held. Null clears the selection.
    void Select(Building* building);

    // Selects the building whose middle is on the tile and moves the camera to it, even if it is already selected.
    void SelectAt(TileIndex tile);

    Building* Selected() const { return _life.Alive() ? _selected : nullptr; }

private:
    const EventBus& _events;
    const BuildingModel& _town;
    Buildings& _buildings;
    CameraHolder& _camera;
    Building* _selected = nullptr;
    OwnerRef _life;
};
