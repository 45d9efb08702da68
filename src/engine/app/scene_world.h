#pragma once

#include "engine/base/scope.h"
#include "engine/ecs/end_sync_point_system.h"
#include "engine/ecs/system_group.h"
#include "engine/ecs/world.h"

// The entities and systems of a scene. A match has a separate World.
struct SceneWorld {
    explicit SceneWorld(Scope& scene) : entities(scene.Need<JobWorkers>()), endSyncPoint(scene.Need<FrameClock>()) {}

    void Run() {
        systems.Run();
        endSyncPoint.Run();
        entities.DestroyWaiting();
    }

    World entities;
    EndSyncPointSystem endSyncPoint;
    SystemGroup systems;  // Declared last, so that systems can still use the sync point when they end.
};
