#pragma once

#include <string_view>

class Object;

// The panels of a match, as FillWithSample fills them; false for others.
bool FillPanelWithSample(std::string_view key, Object& panel);
