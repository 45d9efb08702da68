#pragma once

#include <optional>

#include "engine/task/task.h"
#include "engine/time/beat.h"
#include "meta/menu/account_display.h"
#include "view/ui/framework/camera/rc_lock.h"

class EUIViewManager;
class TreasureBoxes;

// Shows what a box has brought whose opening was interrupted, and opens those that lie in no slot, one after the other:
// on the bare menu, and over the page on which the player has just bought or taken one. Open screens can hold it back.
class BoxOpener : public AccountDisplay {
public:
    bool IsLocked() const { return _openTreasureBoxLock.Locked(); }

    RECORD(BoxOpener)

private:
    void Created() override;
    void Updated() override;
    void Show(Scope&) override { _isDue = true; }

    bool MayCover(const EUIViewManager& views) const;
    Task<> Open(TreasureBoxes& boxes);

    RCLock _openTreasureBoxLock;
    bool _isDue = false;       // Something has changed since it looked for boxes.
    bool _isAskedFor = false;  // The player expects one, wherever he is.
    std::optional<Task<>> _opening;
    Beat _updates;
};
