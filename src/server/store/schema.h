#pragma once

#include <span>

// The steps that make the server's tables. A step that was released never changes: add another.
std::span<const char* const> ServerSchema();
