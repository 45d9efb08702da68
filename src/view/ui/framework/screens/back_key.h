#pragma once

#include "engine/base/scope.h"
#include "engine/object/component.h"
#include "engine/task/event.h"

// Marks the X of a window, or a button in its place such as "Cancel" or "Later", for BackKey.
class CrossButton : public Component {
public:
    RECORD(CrossButton)
};

// The key that leads back: Escape, or a phone's button. It first ends what a press elsewhere would end, such as a tip
// or a selection. Without any of these it presses the X of the front window. The app has one.
class BackKey : public Owner {
public:
    explicit BackKey(Scope& app);

    // Raised instead of pressing an X. Anything that closes at a press beside it listens while it is open.
    Event<> pressedBeside;

    // Raised when nothing is open that could close: then the key leads out of the match, or of the game.
    Event<> pressedWithNothingOpen;

    // Whether a tap on the button would press it now.
    bool IsInReach(Object& button) const;

private:
    bool IsForField() const;
    void Press();
    Ref<Object> FindBlocker() const;

    Scope& _app;
    double _restsUntil = 0;
};
