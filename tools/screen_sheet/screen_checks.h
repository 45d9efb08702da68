#pragma once

#include <string>
#include <vector>

class Object;

// Finds flaws such as a text that leaves its box. Returns each with the path of its element.
std::vector<std::string> FlawsOf(Object& canvas);
