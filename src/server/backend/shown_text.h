#pragma once

#include <string>
#include <string_view>

enum class TextKind { Name, Line, Paragraph };

// Cleans a player's text before others see it, but leaves sensitive words to ReplaceSensitiveWords. Removes control
// characters, and all but three accents from each letter. Line breaks remain only in a paragraph, and are blanks
// elsewhere. A name also loses all invisible characters and is composed (NFC), so that nobody can take the same name in
// another spelling.
std::string ShownText(std::string_view text, TextKind kind);
