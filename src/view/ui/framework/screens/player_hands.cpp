/*
 * Judges from input and recent times whether the player is occupied. Updated records the moments
 * of the last input, building and mouse movement each frame, and IsPlayerBusy compares them with
 * the current time. Unscaled time keeps the waits the same while the match is paused.
 */
#include "view/ui/framework/screens/player_hands.h"

#include "engine/base/scope.h"
#include "engine/screen/input.h"
#include "engine/time/frame_clock.h"
#include "view/ui/framework/screens/ui_view_system.h"

namespace {

constexpr double TimeToPress = 0.5;  // Seconds from the mouse's last movement to a likely press.

bool IsInUse(const Input& input) {
    return input.mousePressed || input.mouseHeld || !input.touches.empty() || input.typing || input.wheel != 0 ||
           input.keysHeld.any();
}

}  // namespace

bool PlayerHands::IsPlayerBusy() const {
    constexpr double Rest = 1.5, TimeToAnswer = 15, LongestWay = 3, TimeForTheNextBuilding = 5;
    const auto& views = GetScope().Need<UIViewSystem>();
    if (views.IsInBuildOrModifyState() || IsInUse(GetScope().Need<Input>())) return true;
    const double now = GetScope().Need<FrameClock>().UnscaledTime();
    // A moving mouse suggests a coming press, but only for a while. If it sets out at second 10
    // and never rests, it counts until second 13; if it stops at 11, until 11.5.
    const bool isOnTheWay = now < _lastMouseMove + TimeToPress && now < _mouseSetOut + LongestWay;
    return isOnTheWay || now < _lastBuilding + TimeForTheNextBuilding ||
           now < _lastTouch + (views.IsPlayerAsked() ? TimeToAnswer : Rest);
}

void PlayerHands::ExpectBuilding() { _lastBuilding = GetScope().Need<FrameClock>().UnscaledTime(); }

bool PlayerHands::IsFingerDown() const {
    const auto& input = GetScope().Need<Input>();
    return input.mouseHeld || !input.touches.empty();
}

void PlayerHands::Updated() {
    const auto& input = GetScope().Need<Input>();
    const double now = GetScope().Need<FrameClock>().UnscaledTime();
    if (IsInUse(input)) _lastTouch = now;
    if (GetScope().Need<UIViewSystem>().IsInBuildOrModifyState()) ExpectBuilding();
    if (input.mouseMovement == Vector2{}) return;
    // A rest of at least TimeToPress begins a new way. The test needs the previous movement, so
    // _lastMouseMove is updated after it.
    if (now >= _lastMouseMove + TimeToPress) _mouseSetOut = now;
    _lastMouseMove = now;
}
