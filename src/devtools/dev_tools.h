#pragma once

#include <string_view>

#include "engine/base/scope.h"

// Tools for content developers. `game --tool NAME` shows the template "tool_NAME" over a match.

// Registers the components of the tools, so that templates can use them.
void StartDevTools(Scope& app);

// Shows the tool over the next matches. Leaving such a match ends the app.
// Throws std::invalid_argument for an unknown name.
void OpenDevTool(Scope& app, std::string_view name);
