/*
 * Keeps the path as one string: Enter lengthens it, and Leave cuts it back to the length noted
 * before. Each Enter therefore needs one Leave, innermost first.
 */
#include "sim/core/state_dump.h"

#include <fmt/format.h>

// An empty name adds no dot, but its length is still noted, so that Leave stays paired.
void StateDump::Enter(std::string_view name) {
    _outerLengths.push_back(_path.size());
    if (!_path.empty() && !name.empty()) _path += '.';
    _path += name;
}

void StateDump::Enter(size_t place) {
    _outerLengths.push_back(_path.size());
    _path += fmt::format("[{}]", place);
}

void StateDump::Leave() {
    _path.resize(_outerLengths.back());
    _outerLengths.pop_back();
}

void StateDump::Write(int64_t number) { WriteLine(std::to_string(number)); }

// Also writes the raw bits, because the decimals hide the lowest bits.
void StateDump::Write(Fix number) { WriteLine(fmt::format("{} ({:#x})", number.ToString(), number.Raw())); }

// The format quotes and escapes the text, so a line break in it cannot split the dumped line.
void StateDump::Write(std::string_view text) { WriteLine(fmt::format("{:?}", text)); }

void StateDump::WriteLine(std::string_view value) {
    _lines += fmt::format("{} {}{}\n", _path, value, _isOwn ? " own" : "");
}
