#pragma once

#include <string>
#include <unordered_map>
#include <vector>

#include "engine/ecs/world.h"

// Makes entities from the templates of one folder. The place of a template in the folder is its index, by which rules,
// saves and pictures mean the same one.
class Spawner {
public:
    explicit Spawner(World& world) : _world(world) {}

    // In the folder's order. A second one of a name is logged; the name keeps meaning the first.
    void AddTemplate(const std::string& name, Entity original);

    // -1 when there is none. What spawns in every tick asks once and keeps the index.
    int GetPrefabIndex(const std::string& name) const;

    // A copy for the caller to fill. Without such a template that is logged and the entity is none.
    Entity Spawn(int index);
    Entity Spawn(const std::string& name);

private:
    World& _world;
    std::vector<Entity> _templates;
    std::unordered_map<std::string, int> _indexes;
};
