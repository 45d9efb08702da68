#pragma once

#include <algorithm>
#include <array>
#include <cstdint>
#include <numeric>
#include <vector>

// A list of up to `Capacity` elements, stored in the list object itself. Swap copies no elements.
template <typename T, int Capacity>
class InlineArray {
    static_assert(Capacity <= 256, "a slot is numbered by a byte");

public:
    InlineArray() { std::iota(_slots.begin(), _slots.end(), uint8_t(0)); }

    int Count() const { return _count; }

    // An index outside the capacity gives the first element.
    T& operator[](int index) { return _elements[Slot(index)]; }
    const T& operator[](int index) const { return _elements[Slot(index)]; }

    bool Add(const T& element) {
        if (_count == Capacity) return false;
        _elements[_slots[_count++]] = element;
        return true;
    }

    void Swap(int a, int b) { std::swap(_slots[a], _slots[b]); }

    std::vector<T> ToVector() const {
        std::vector<T> elements;
        for (int index = 0; index < _count; ++index) elements.push_back((*this)[index]);
        return elements;
    }

private:
    uint8_t Slot(int index) const { return _slots[index >= 0 && index < Capacity ? index : 0]; }

    std::array<T, Capacity> _elements{};
    std::array<uint8_t, Capacity> _slots;  // Maps an index to its place in `_elements`.
    int _count = 0;
};
