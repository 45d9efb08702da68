#pragma once

#include "engine/object/component.h"
#include "engine/object/ref.h"

// A finger that points at an element of the menu until this view is destroyed.
class MenuGuideFingerView : public Component {
public:
    // Returns null and logs a warning if there already is such a finger.
    static Ref<MenuGuideFingerView> Show(Object& target, bool showSpotLight, Object& parent);

private:
    void Destroyed() override;

    Ref<Object> _spotLight, _guideFinger;
};
