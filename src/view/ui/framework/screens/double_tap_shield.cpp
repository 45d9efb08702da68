/*
 * Places a temporary shield from a template under the kept root, and destroys it when its time is
 * up. Both public ways to raise one only work out the area and leave the rest to the private
 * Raise. The area is fixed in pixels at that moment, so it does not follow a button that moves.
 */
#include "view/ui/framework/screens/double_tap_shield.h"

#include <algorithm>
#include <utility>

#include "engine/base/scope.h"
#include "engine/object/scenes.h"
#include "engine/screen/screen.h"
#include "engine/template/templates.h"
#include "engine/time/frame_clock.h"
#include "engine/ui/core/pointers.h"
#include "engine/ui/core/rect_transform.h"

namespace {

constexpr float ShieldReach = 44.0f / 720;  // As a share of the screen's height.

}  // namespace

void DoubleTapShield::Raise(Scope& scope, float seconds) {
    // On a screen 1080 pixels high, the reach is 66 pixels, so the shield is a square of 132
    // pixels around the press.
    const float reach = ShieldReach * float(scope.Need<Screen>().Height());
    const Vector2 place = scope.Need<Pointers>().LastPress().position;
    Raise(scope, {place.x - reach, place.y - reach, 2 * reach, 2 * reach}, seconds);
}

void DoubleTapShield::RaiseOver(const RectTransform& button, float seconds) {
    Raise(button.GetScope(), button.WorldRect(), seconds);
}

void DoubleTapShield::Raise(Scope& scope, Rect pixels, float seconds) {
    Object& object = *scope.Need<Templates>().Instantiate("double_tap_shield", scope.Need<Scenes>().KeptRoot());
    DoubleTapShield& shield = *object.Get<DoubleTapShield>();
    shield._pixels = pixels;
    shield._secondsLeft = seconds;
}

// Starts to count down after the first frame, when the player has seen the change.
void DoubleTapShield::Updated() {
    // A longer frame counts as 0.1 seconds, so one slow frame cannot use up the shield. The
    // default 0.4 seconds last at least four counted frames.
    constexpr float LongestFrame = 0.1f;
    if (!std::exchange(_isSeen, true)) return;
    _secondsLeft -= std::min(GetScope().Need<FrameClock>().UnscaledDeltaTime(), LongestFrame);
    if (_secondsLeft <= 0) GetObject().Destroy();
}

bool DoubleTapShield::BlocksTouch(Vector2 pixel) const { return _pixels.Contains(pixel); }
