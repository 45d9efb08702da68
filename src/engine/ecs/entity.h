#pragma once

#include <cstdint>
#include <functional>

// Names an entity of a world. Its index is used again after its end, but never with the same version, so that an old
// name is absent, not another entity. The default is absent, too.
struct Entity {
    int32_t index = 0;
    int32_t version = 0;

    bool operator==(const Entity&) const = default;
};

template <>
struct std::hash<Entity> {
    size_t operator()(Entity entity) const { return size_t(entity.version) << 32 | uint32_t(entity.index); }
};
