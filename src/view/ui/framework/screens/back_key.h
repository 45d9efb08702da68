#pragma once

#include "engine/base/scope.h"
#include "engine/object/component.h"
#include "engine/task/event.h"

// Marks the button that BackKey presses to close a window, such as an X or "Cancel".
class CrossButton : public Component {
public:
    RECORD(CrossButton)
};

// Escape, or a phone's back button. It closes tips first, then the front window.
class BackKey : public Owner {
public:
    explicit BackKey(Scope& app);

    // Open tips and menus listen to this and close. While anything listens, the key closes no window.
    Event<> pressedBeside;

    // Raised when the key finds nothing to close. A listener may then open the settings or ask whether to quit.
    Event<> pressedWithNothingOpen;

    // Whether a tap on the button would reach it now.
    bool IsInReach(Object& button) const;

private:
    bool IsForField() const;
    void Press();
    Ref<Object> FindBlocker() const;

    Scope& _app;
    double _restsUntil = 0;
};
