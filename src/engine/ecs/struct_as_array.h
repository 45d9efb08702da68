#pragma once

#include <array>
#include <cstdint>
#include <numeric>

// A short list within itself, for a step of a parallel pass: it allocates nothing, and exchanging two slots copies no
// element. An index outside the capacity means slot 0.
template <typename T, int Capacity>
class StructAsArray {
    static_assert(Capacity <= 256);

public:
    static constexpr int MaxLength = Capacity;

    StructAsArray() { std::iota(_places.begin(), _places.end(), 0); }

    int GetLength() const { return _length; }
    T& operator[](int slot) { return _elements[PlaceOf(slot)]; }
    const T& operator[](int slot) const { return _elements[PlaceOf(slot)]; }

    // Does nothing when the list is full.
    void Add(const T& value) {
        if (_length < Capacity) (*this)[_length++] = value;
    }

    // Both slots within the capacity.
    void Swap(int a, int b) { std::swap(_places[a], _places[b]); }

private:
    uint8_t PlaceOf(int slot) const { return _places[slot >= 0 && slot < Capacity ? slot : 0]; }

    std::array<T, Capacity> _elements = {};
    std::array<uint8_t, Capacity> _places;  // Where the element of each slot lies.
    int _length = 0;
};
