#pragma once

#include "engine/base/scope.h"
#include "engine/object/object.h"

// Marks an object in front of the HUD. Its children are, for example, building heads and flying resources.
class FlyingIconHolder : public Component {
public:
    // The newest one in this scene, or null.
    static Ref<FlyingIconHolder> In(Scope& scene) { return scene.Get<Latest>().holder; }

private:
    struct Latest {
        Ref<FlyingIconHolder> holder;
    };

    void Created() override { GetScope().Get<Latest>().holder = *this; }
};
