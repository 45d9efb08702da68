#pragma once

#include "engine/job/key_index.h"
#include "engine/job/pass_output.h"

// A set that parallel jobs fill. Iteration follows the order in which the values were first added.
template <typename T>
class ParallelSet : PassOutput<T> {
public:
    void Add(T value) { this->Append(std::move(value)); }

    int Count() const { return int(_values.size()); }
    bool Empty() const { return _values.empty(); }
    bool Contains(const T& value) const { return _places.Find(value) != _places.Absent; }
    auto begin() const { return _values.begin(); }
    auto end() const { return _values.end(); }

    void Clear() {
        _values.clear();
        _places.Clear();
    }

private:
    void Take(std::span<T> values) override {
        for (const T& value : values) {
            int& place = _places[value];
            if (place != _places.Absent) continue;
            place = Count();
            _values.push_back(value);
        }
    }

    std::vector<T> _values;
    KeyIndex<T> _places;
};
