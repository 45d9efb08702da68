#pragma once

#include <span>

// The steps that make the server's tables. A file's version is the number of steps that it has seen, so a step that
// was released never changes: add another.
std::span<const char* const> ServerSchema();
