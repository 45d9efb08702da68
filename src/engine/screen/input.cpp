#include "engine/screen/input.h"

#include <algorithm>
#include <utility>

namespace {

bool IsOver(const Touch& touch) { return touch.phase == TouchPhase::Ended || touch.phase == TouchPhase::Canceled; }

}  // namespace

void Input::BeginFrame() {
    std::erase_if(touches, IsOver);
    for (Touch& touch : touches) touch.phase = touch.lifted ? TouchPhase::Ended : TouchPhase::Stationary;
    mouseMovement = {};
    mousePressed = false;
    mouseReleased = std::exchange(mouseLifted, false);
    if (mouseReleased) mouseHeld = false;
    wheel = 0;
    keysPressed.reset();
    strokes.clear();
}

void Input::Feed(int finger, TouchPhase phase, Vector2 position) {
    const auto known = std::ranges::find_if(
        touches, [&](const Touch& touch) { return touch.finger == finger && !IsOver(touch) && !touch.lifted; });
    if (known == touches.end()) {
        if (phase == TouchPhase::Began) touches.push_back({finger, phase, position});
        return;
    }
    if (known->phase != TouchPhase::Began) {
        known->phase = phase;
        known->position = position;
    } else if (phase == TouchPhase::Ended || phase == TouchPhase::Canceled) {
        known->lifted = true;
    }
}

void Input::FeedMouse(bool down, Vector2 position) {
    if (!mousePressed) mousePosition = position;
    if (down) {
        mousePressed = mouseHeld = true;
    } else if (mousePressed) {
        mouseLifted = true;
    } else {
        mouseReleased = true;
        mouseHeld = false;
    }
}

void Input::FeedKey(size_t letter, bool down) {
    if (letter >= keysHeld.size()) return;
    if (down && !keysHeld[letter]) keysPressed.set(letter);
    keysHeld[letter] = down;
}
