#include "view/ui/framework/screens/double_tap_guard.h"

#include "engine/base/scope.h"
#include "engine/motion/tweens.h"

void DoubleTapGuard::Arm() {
    _armed = true;
    _disarming.Kill();
    _disarming = GetScope().Need<Tweens>().After(*this, seconds, [this] { _armed = false; }).Unscaled();
}
