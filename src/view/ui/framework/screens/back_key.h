#pragma once

#include "engine/base/scope.h"
#include "engine/object/component.h"

// Makes its button the X of a window, or the "Cancel" or "Later" that stands for one.
class CrossButton : public Component {
public:
    RECORD(CrossButton)
};

// The key that leads back: Escape, or a phone's button. It presses the X of the front window, as a finger would, or
// else beside a view that this closes. Where neither is in reach it does nothing. The app has one.
class BackKey : public Owner {
public:
    explicit BackKey(Scope& app);

private:
    void Press();
    Ref<Object> FindBlocker() const;
    bool IsInReach(Object& cross) const;

    Scope& _app;
    double _restsUntil = 0;
};
