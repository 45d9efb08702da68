#pragma once

#include "engine/base/scope.h"
#include "engine/object/object.h"

// Marks the object of the HUD from which flying icons hang, and other things that belong to a place in the world.
class FlyingIconHolder : public Component {
public:
    // The one that was created last in this scene, or null.
    static Ref<FlyingIconHolder> In(Scope& scene) { return scene.Get<Latest>().holder; }

private:
    struct Latest {
        Ref<FlyingIconHolder> holder;
    };

    void Created() override { GetScope().Get<Latest>().holder = *this; }
};
