#pragma once

#include "engine/object/component.h"
#include "engine/object/object.h"

// Stands on the button of a way to play that opens with the account's level: endless runs and rooms. A level that is
// not known closes nothing.
class LevelLock : public Component {
public:
    Ref<Object> lock;  // Shown while it is closed.

    // Whether it is closed. The player is told what opens it.
    bool Refuses() const;

    RECORD(LevelLock, lock)

private:
    void Updated() override { lock->SetActive(IsClosed()); }
    bool IsClosed() const;
};
