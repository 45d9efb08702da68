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
    bool lifted = false;  // Began and ended in one frame: the next BeginFrame reports the end.
};

// Typed text, or a key that edits a text. Keys repeat while they are held, except Enter and Escape.
struct KeyStroke {
    enum Key { Text, Left, Right, Up, Down, Home, End, Backspace, Delete, Enter, Escape, SelectAll, Copy, Cut, Paste };

    Key key = Text;
    std::string text = {};
    bool shift = false, control = false;
};

// The input of this frame. Positions are in pixels from the screen's lower left corner.
struct Input {
    std::vector<Touch> touches;  // All fingers on the screen, and those lifted in this frame.

    Vector2 mousePosition, mouseMovement;
    bool mousePressed = false, mouseHeld = false, mouseReleased = false;  // The left button.
    bool mouseLifted = false;  // Pressed and released in one frame: the next BeginFrame reports the release.
    float wheel = 0;           // In notches. Positive towards the player.

    std::bitset<128> keysHeld, keysPressed;  // Indexed by the letter on the key, in lower case.

    bool typing = false;  // A text field has the focus and receives the keys.
    std::vector<KeyStroke> strokes;
    std::string composition;   // The unfinished text of an input method.
    int compositionCaret = 0;  // In characters.

    bool inBackground = false;
    bool hasFocus = true;  // False while the player is in another window.
    bool quitRequested = false;

    // Also counts a short press in this frame. Remote desktops may send each press together with its release.
    bool IsHeld(char letter) const { return !typing && (keysHeld | keysPressed)[size_t(letter)]; }
    bool IsPressed(char letter) const { return !typing && keysPressed[size_t(letter)]; }  // In this frame.

    // Resets everything that lasts only one frame.
    void BeginFrame();

    // The beginning and the end of a touch are kept, even if both are in one frame.
    void Feed(int finger, TouchPhase phase, Vector2 position);

    // A press and a release are both kept, even if they are in one frame.
    void FeedMouse(bool down, Vector2 position);

    // A press is kept, even if the key is released in the same frame.
    void FeedKey(size_t letter, bool down);
};
