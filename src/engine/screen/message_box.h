#pragma once

#include <string>

// Shows a message and blocks until the user closes it. Works even if the game could not start.
void ShowMessageBox(const std::string& title, const std::string& text);
