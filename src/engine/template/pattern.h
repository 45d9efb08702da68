#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "engine/object/scenes.h"

class ComponentTypes;

// A template in memory: an inactive tree of objects, which is copied for use.
struct Pattern {
    // Connects an event of one component to a handler of another.
    struct Connection {
        Ref<Component> source, target;
        std::function<void(Component& source, Component& target)> connect;
    };

    std::unique_ptr<Object> object;
    std::vector<Connection> connections;
    // True if components are missing because their classes are not registered.
    bool incomplete = false;

    // Copies the tree. Links within the tree then point to the copies.
    Pattern Copy(Scenes& scenes, const ComponentTypes& components) const;
};
