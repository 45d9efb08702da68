#pragma once

#include "engine/base/scope.h"
#include "engine/object/object.h"

// Marks the parent object of flying resources and of building heads.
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
