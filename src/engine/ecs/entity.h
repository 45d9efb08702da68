#pragma once

#include <cstdint>
#include <functional>

// Identifies an entity of a world. The default value refers to no entity.
struct Entity {
    int32_t index = 0;
    int32_t version = 0;  // Differs between entities that use the same index.

    bool operator==(const Entity&) const = default;
};

template <>
struct std::hash<Entity> {
    size_t operator()(Entity entity) const { return size_t(entity.version) << 32 | uint32_t(entity.index); }
};
