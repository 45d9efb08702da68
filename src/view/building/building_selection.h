#pragma once

#include "engine/base/owner.h"

class Building;
class EventBus;
class Scope;

// The building that the player has chosen, until he chooses otherwise or it ends: scene.Get<BuildingSelection>().
class BuildingSelection {
public:
    explicit BuildingSelection(Scope& scene);

    // The view moves to one that is newly chosen. Null for none.
    void Select(Building* building);
    Building* Selected() const { return _life.Alive() ? _selected : nullptr; }

private:
    const EventBus& _events;
    Building* _selected = nullptr;
    OwnerRef _life;
};
