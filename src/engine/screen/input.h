#pragma once

#include <bitset>
#include <string>
#include <vector>

#include "engine/math/vector.h"

enum class TouchPhase { Began, Moved, Stationary, Ended, Canceled };

struct Touch {
    int finger;
    TouchPhase phase;
    Vector2 position;
    bool lifted = false;  // In the frame in which it began: the next frame tells its end.
};

// Something typed, or a key that edits a text. One that is held repeats, but for Escape.
struct KeyStroke {
    enum Key { Text, Left, Right, Up, Down, Home, End, Backspace, Delete, Enter, Escape, SelectAll, Copy, Cut, Paste };

    Key key = Text;
    std::string text = {};
    bool shift = false, control = false;
};

// What the player's fingers, mouse and keys do in this frame, as the device tells it. A screen fills it; so may a test.
// Positions are pixels of the screen from its lower left corner.
struct Input {
    std::vector<Touch> touches;  // All fingers on the screen, and those lifted in this frame.

    Vector2 mousePosition, mouseMovement;
    bool mousePressed = false, mouseHeld = false, mouseReleased = false;  // The left button.
    bool mouseLifted = false;  // In the frame in which it was pressed: the next frame tells the release.
    float wheel = 0;           // Notches; above 0 towards the player, which zooms out.

    std::bitset<128> keysHeld, keysPressed;  // By the letter on the key, in lower case.

    bool typing = false;             // A text field has the focus, and the keys are its own.
    std::vector<KeyStroke> strokes;  // Of this frame, in their order.
    std::string composition;         // What an input method holds while the player chooses its characters.
    int compositionCaret = 0;        // In characters.

    bool inBackground = false;
    bool hasFocus = true;  // The player is not in another window, such as a browser.
    bool quitRequested = false;

    bool IsHeld(char letter) const { return !typing && keysHeld[size_t(letter)]; }
    bool IsPressed(char letter) const { return !typing && keysPressed[size_t(letter)]; }  // In this frame.

    // Ends what lasts one frame only.
    void BeginFrame();

    // A finger began, moved or ended. However much it does within a frame, no beginning and no end is lost.
    void Feed(int finger, TouchPhase phase, Vector2 position);

    // The mouse's button went down or up. However much it does within a frame, no press and no release is lost.
    void FeedMouse(bool down, Vector2 position);

    // A key went down or up. It may do both within a frame.
    void FeedKey(size_t letter, bool down);
};
