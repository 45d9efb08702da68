#pragma once

#include <cstdint>
#include <deque>
#include <string>
#include <string_view>
#include <unordered_map>

// A text as a small number, to compare and to index arrays by where texts would be too slow.
enum class KeyNumber : uint32_t { Empty };

// Gives texts their numbers, counted from one in the order in which they are first seen. That order must be the same on
// every device where the simulation compares numbers by size or saves them: number keys when the tables are loaded.
class KeyTable {
public:
    KeyTable() { NumberOf(""); }
    KeyTable(const KeyTable&) = delete;
    KeyTable& operator=(const KeyTable&) = delete;

    KeyNumber NumberOf(std::string_view text) {
        const auto known = _numbers.find(text);
        if (known != _numbers.end()) return known->second;
        const auto number = KeyNumber(_texts.size());
        return _numbers[_texts.emplace_back(text)] = number;
    }

    std::string_view TextOf(KeyNumber number) const { return _texts.at(size_t(number)); }

private:
    std::deque<std::string> _texts;  // By number. They never move, so the map can point to them.
    std::unordered_map<std::string_view, KeyNumber> _numbers;
};
