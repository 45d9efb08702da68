#pragma once

#include <string_view>

#include "engine/base/scope.h"

// Tools for content developers. Each is a template of content/templates/UI/Tools, named "tool_" and the tool's name.
// `game --tool NAME` shows it over a match.

// Lets templates name the tools' components.
void StartDevTools(Scope& app);

// Shows the tool over the next matches. Leaving such a match ends the app. Throws std::invalid_argument for an unknown
// name; the message lists the known ones.
void OpenDevTool(Scope& app, std::string_view name);
