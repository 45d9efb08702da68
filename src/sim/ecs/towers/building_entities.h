#pragma once

#include <unordered_map>

#include "engine/ecs/world.h"

// An entity with one component for each building that was added, by the building's id.
template <typename Component>
class BuildingEntities {
public:
    explicit BuildingEntities(World& world) : _world(world) {}

    // One that is there already stays as it is.
    void Add(const Component& building) {
        if (!_entities.contains(building.ID)) _entities[building.ID] = _world.Create(building);
    }
    void Remove(int buildingId) {
        if (const auto entry = _entities.extract(buildingId)) _world.Destroy(entry.mapped());
    }

    Component* Find(int buildingId) const {
        const auto entry = _entities.find(buildingId);
        return entry == _entities.end() ? nullptr : _world.TryGet<Component>(entry->second);
    }

    // A blank one for a building that is not there.
    Component Read(int buildingId) const {
        const Component* building = Find(buildingId);
        return building ? *building : Component();
    }

private:
    World& _world;
    std::unordered_map<int, Entity> _entities;
};
