#pragma once

#include <string>
#include <string_view>

enum class TextKind { Name, Line, Paragraph };

// A player's text as others may see it. Removes control characters, and all but three accents from each letter. Line
// breaks remain only in a paragraph, and are blanks elsewhere. A name keeps only what can be seen, in composed form
// (NFC), so two names that look the same are the same bytes.
std::string ShownText(std::string_view text, TextKind kind);
