#pragma once

#include <bitset>
#include <vector>

#include "engine/math/vector.h"

enum class TouchPhase { Began, Moved, Stationary, Ended, Canceled };

struct Touch {
    int finger;
    TouchPhase phase;
    Vector2 position;
    bool lifted = false;  // In the frame in which it began: the end is told in the next one.
};

// What the player's fingers, mouse and keys do in this frame, as the device tells it. A screen fills it; so may a test.
// Positions are pixels of the screen from its lower left corner.
struct Input {
    std::vector<Touch> touches;  // All fingers on the screen, and those lifted in this frame.

    Vector2 mousePosition, mouseMovement;
    bool mousePressed = false, mouseHeld = false, mouseReleased = false;  // The left button.
    bool mouseLifted = false;  // In the frame in which it was pressed: the release is told in the next one.
    float wheel = 0;           // Notches; above 0 towards the player, which zooms out.

    std::bitset<128> keysHeld;  // By the letter on the key, in lower case.

    bool inBackground = false;
    bool quitRequested = false;

    // Ends what lasts one frame only.
    void BeginFrame();

    // A finger began, moved or ended. However much it does within a frame, no beginning and no end is lost.
    void Feed(int finger, TouchPhase phase, Vector2 position);

    // The same for the mouse: its button went down or up.
    void FeedMouse(bool down, Vector2 position);
};
