#pragma once

#include <optional>

#include "engine/task/task.h"
#include "engine/time/beat.h"
#include "meta/menu/account_display.h"
#include "view/ui/framework/camera/rc_lock.h"

class EUIViewManager;
class TreasureBoxes;

// Opens the player's treasure boxes, except those in a slot.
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
    bool _isDue = false;       // There may be a box to open.
    bool _isAskedFor = false;  // The player has just got a box, so it opens over any page.
    std::optional<Task<>> _opening;
    Beat _updates;
};
