#pragma once

#include <string>

// Shows a message until the user closes it, and blocks meanwhile. Works without the game, so it can explain why the
// game does not start.
void ShowMessageBox(const std::string& title, const std::string& text);
