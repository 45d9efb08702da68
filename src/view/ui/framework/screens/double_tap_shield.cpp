#include "view/ui/framework/screens/double_tap_shield.h"

#include "engine/base/scope.h"
#include "engine/motion/tweens.h"
#include "engine/object/scenes.h"
#include "engine/screen/screen.h"
#include "engine/template/templates.h"
#include "engine/ui/core/pointers.h"

namespace {

constexpr float ShieldSeconds = 0.4f;
constexpr float ShieldReach = 44.0f / 720;  // Of the screen's height.

}  // namespace

void DoubleTapShield::Raise(Scope& scope) {
    Object& object = *scope.Need<Templates>().Instantiate("double_tap_shield", scope.Need<Scenes>().KeptRoot());
    DoubleTapShield& shield = *object.Get<DoubleTapShield>();
    shield._place = scope.Need<Pointers>().LastPress().position;
    shield._reach = ShieldReach * float(scope.Need<Screen>().Height());
    scope.Need<Tweens>().After(shield, ShieldSeconds, [&object] { object.Destroy(); }).Unscaled();
}

bool DoubleTapShield::BlocksTouch(Vector2 pixel) const { return Distance(pixel, _place) < _reach; }
