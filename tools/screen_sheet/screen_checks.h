#pragma once

#include <string>
#include <vector>

class Object;

// Finds flaws in the texts, touch targets and rows below a canvas, such as a text that leaves its box. Returns each
// flaw with the path of its element.
std::vector<std::string> FlawsOf(Object& canvas);
