/*
 * Finds templates by name or index and instantiates them in the world. A failed Spawn is logged
 * and returns the default Entity.
 */
#include "engine/ecs/spawner.h"

#include "engine/base/log.h"

void Spawner::AddTemplate(const std::string& name, Entity original) {
    if (!_indexes.try_emplace(name, int(_templates.size())).second) LogError("存在同名Prefab: {}", name);
    // Added even if the name is taken, so that the templates after it still get their place in the
    // folder as index.
    _templates.push_back(original);
}

int Spawner::GetPrefabIndex(const std::string& name) const {
    const auto found = _indexes.find(name);
    return found == _indexes.end() ? -1 : found->second;
}

Entity Spawner::Spawn(int index) {
    if (index >= 0 && index < int(_templates.size())) return _world.Instantiate(_templates[index]);
    LogError("no template with the index {}", index);
    return {};
}

Entity Spawner::Spawn(const std::string& name) {
    const int index = GetPrefabIndex(name);
    if (index >= 0) return Spawn(index);
    LogError("no template of the name {}", name);
    return {};
}
