#pragma once

#include <string>

// Waits until the user has closed it. Needs nothing of the game, so it can tell why there is none.
void ShowMessageBox(const std::string& title, const std::string& text);
