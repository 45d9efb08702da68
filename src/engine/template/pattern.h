#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "engine/object/scenes.h"

class ComponentTypes;

// What a template describes: a tree of objects that sleeps, and of which copies are made.
struct Pattern {
    // A handler of one component that hears an event of another.
    struct Connection {
        Ref<Component> source, target;
        std::function<void(Component& source, Component& target)> connect;
    };

    std::unique_ptr<Object> object;
    std::vector<Connection> connections;
    bool incomplete = false;  // Classes that this program does not have are left out, and links to them lead nowhere.

    // Links within the tree lead to the copies.
    Pattern Copy(Scenes& scenes, const ComponentTypes& components) const;
};
