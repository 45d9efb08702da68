/*
 * Blocks the element for `seconds` of unscaled time; arming again kills the pending timer, which
 * would otherwise end the new period early.
 */
#include "view/ui/framework/screens/double_tap_guard.h"

#include "engine/base/scope.h"
#include "engine/motion/tweens.h"
#include "engine/object/object.h"

void DoubleTapGuard::Arm() {
    SetArmed(true);
    _disarming.Kill();
    _disarming = GetScope().Need<Tweens>().After(*this, seconds, [this] { SetArmed(false); }).Unscaled();
}

void DoubleTapGuard::SetArmed(bool armed) {
    _armed = armed;
    if (prompt) prompt->SetActive(!armed);
}
