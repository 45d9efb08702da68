#pragma once

#include "engine/base/scope.h"
#include "engine/ecs/end_sync_point_system.h"
#include "engine/ecs/system_group.h"
#include "engine/ecs/world.h"

// What a scene shows in great numbers, as entities: scene.Get<SceneWorld>(). A match has a world of its own, and no
// entity of one is known in the other.
struct SceneWorld {
    explicit SceneWorld(Scope& scene) : entities(scene.Need<JobWorkers>()), endSyncPoint(scene.Need<FrameClock>()) {}

    // Once a frame.
    void Run() {
        systems.Run();
        endSyncPoint.Run();
        entities.DestroyWaiting();
    }

    World entities;
    EndSyncPointSystem endSyncPoint;
    SystemGroup systems;  // Last, so that they can leave the sync point when they end.
};
