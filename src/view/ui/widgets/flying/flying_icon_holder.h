#pragma once

#include "engine/base/scope.h"
#include "engine/object/object.h"

// Marks the parent object of flying icons, and of elements that stay over a place in the town.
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
