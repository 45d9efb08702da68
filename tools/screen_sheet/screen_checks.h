#pragma once

#include <string>
#include <vector>

class Object;

// Finds flaws in the elements below a canvas, and returns each with its path: a text that leaves its box or the screen,
// is too small or shows a bare key; a target that is too small for a finger or lies off the screen; a row or a column
// that is too short for its children.
std::vector<std::string> FlawsOf(Object& canvas);
