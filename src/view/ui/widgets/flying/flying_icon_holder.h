#pragma once

#include "engine/base/scope.h"
#include "engine/object/object.h"

// Marks the HUD's parent object for flying icons, and for other elements that belong to a place in the world.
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
