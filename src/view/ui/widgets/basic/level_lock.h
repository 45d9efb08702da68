#pragma once

#include "engine/object/component.h"
#include "engine/object/object.h"

// Shows a lock on the button of a game mode while the player's account level is too low.
class LevelLock : public Component {
public:
    Ref<Object> lock;  // Shown while the mode is locked.

    // Whether the mode is locked. If so, a hint tells the player which level it needs.
    bool Refuses() const;

    RECORD(LevelLock, lock)

private:
    void Updated() override { lock->SetActive(IsClosed()); }
    bool IsClosed() const;
};
