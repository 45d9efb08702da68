#pragma once

#include <string_view>

#include "engine/base/scope.h"

// Tools for whoever makes the game's content. Each is a template of content/templates/UI/Tools, "tool_" and its name,
// which `game --tool NAME` hangs over a match.

// Lets templates name the tools' components.
void StartDevTools(Scope& app);

// Hangs the tool of that name over the next matches. Leaving one ends the app, for a tool's match leads nowhere. Throws
// std::invalid_argument for an unknown name, and tells which there are.
void OpenDevTool(Scope& app, std::string_view name);
