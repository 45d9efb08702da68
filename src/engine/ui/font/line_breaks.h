#pragma once

#include <span>
#include <string>
#include <vector>

#include "engine/ui/font/marked_text.h"

enum class LineBreak : char { Never, Allowed, Forced };

// Returns for each character whether a line can or must end after it.
// In a Chinese text, lines do not break inside `ownWords` and the words of a dictionary.
std::vector<LineBreak> FindLineBreaks(const MarkedText& text, std::span<const std::u32string> ownWords);
