#pragma once

#include <string>

// Shows a message and blocks until the user closes it. Works without the game.
void ShowMessageBox(const std::string& title, const std::string& text);
