#pragma once

#include <optional>

#include "engine/task/task.h"
#include "meta/menu/account_display.h"
#include "view/ui/framework/camera/rc_lock.h"

class TreasureBoxes;

// Shows what a box has brought whose opening was interrupted, and opens those that lie in no slot, one after the other
// and only while the menu stands there bare. Open screens can hold it back.
class BoxOpener : public AccountDisplay {
public:
    bool IsLocked() const { return _openTreasureBoxLock.Locked(); }

    RECORD(BoxOpener)

private:
    void Created() override;
    void Updated() override;
    void Show(Scope&) override { _isDue = true; }

    Task<> Open(TreasureBoxes& boxes);

    RCLock _openTreasureBoxLock;
    bool _isDue = false;  // Something has changed since it looked for boxes.
    std::optional<Task<>> _opening;
    double _lastUpdateTime = 0;
};
