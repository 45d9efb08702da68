#pragma once

#include <cstdint>
#include <span>
#include <string>
#include <vector>

// Returns the level of each character. Odd levels run from right to left, and higher levels are nested in lower ones.
// Empty if the whole text runs from left to right.
std::vector<uint8_t> FindWritingLevels(const std::u32string& characters);

// Returns the indexes of a line's glyphs in the order in which the glyphs are seen, from left to right.
std::vector<int32_t> FindVisualOrder(std::span<const uint8_t> levels);
