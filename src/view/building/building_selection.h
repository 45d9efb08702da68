#pragma once

#include "engine/base/owner.h"
#include "sim/math/vectord.h"

class Building;
class BuildingModel;
class Buildings;
class EventBus;
class Scope;

// The building that the player has chosen, until he chooses otherwise or it ends: scene.Get<BuildingSelection>(). What
// is shown beside it follows ON_BUILDING_SELECTED and ON_BUILDING_UNSELECTED.
class BuildingSelection {
public:
    explicit BuildingSelection(Scope& scene);

    // The view moves to one that is newly chosen. Null clears the selection.
    void Select(Building* building);

    // As if the player had tapped on the building whose middle is on the tile, also when it is chosen already.
    void SelectAt(TileIndex tile);

    Building* Selected() const { return _life.Alive() ? _selected : nullptr; }

private:
    const EventBus& _events;
    const BuildingModel& _town;
    Buildings& _buildings;
    Building* _selected = nullptr;
    OwnerRef _life;
};
