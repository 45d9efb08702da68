#pragma once

#include <string>

// Blocks until the user closes it. It works without the game, so it can explain why the game does not start.
void ShowMessageBox(const std::string& title, const std::string& text);
