#pragma once

#include <algorithm>
#include <vector>

#include "engine/ecs/world.h"

// Creates an entity for each building that is added, and finds it by the building's id.
template <typename Component>
class BuildingEntities {
public:
    explicit BuildingEntities(World& world) : _world(world) { _entries.reserve(512); }

    // Does nothing if the building was added already.
    void Add(const Component& building) {
        const auto place = PlaceOf(building.ID);
        if (!Holds(place, building.ID)) _entries.insert(place, {building.ID, _world.Create(building)});
    }
    void Remove(int buildingId) {
        const auto place = PlaceOf(buildingId);
        if (!Holds(place, buildingId)) return;
        _world.Destroy(place->entity);
        _entries.erase(place);
    }

    Component* Find(int buildingId) const {
        const auto place = PlaceOf(buildingId);
        return Holds(place, buildingId) ? _world.TryGet<Component>(place->entity) : nullptr;
    }

    // A default component if the building was not added.
    Component Read(int buildingId) const {
        const Component* building = Find(buildingId);
        return building ? *building : Component();
    }

private:
    struct Entry {
        int buildingId;
        Entity entity;
    };
    using Place = typename std::vector<Entry>::const_iterator;

    Place PlaceOf(int buildingId) const {
        return std::ranges::lower_bound(_entries, buildingId, {}, &Entry::buildingId);
    }
    bool Holds(Place place, int buildingId) const { return place != _entries.end() && place->buildingId == buildingId; }

    World& _world;
    std::vector<Entry> _entries;  // Sorted. A map would allocate for each building.
};
