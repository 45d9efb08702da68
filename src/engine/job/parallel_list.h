#pragma once

#include <iterator>

#include "engine/job/pass_output.h"

// A list that parallel jobs fill.
template <typename T>
class ParallelList : PassOutput<T> {
public:
    using PassOutput<T>::Append;

    int Count() const { return int(_values.size()); }
    bool Empty() const { return _values.empty(); }
    const T& operator[](int index) const { return _values[index]; }
    auto begin() const { return _values.begin(); }
    auto end() const { return _values.end(); }

    void Clear() { _values.clear(); }

private:
    void Take(std::span<T> values) override {
        _values.insert(_values.end(), std::move_iterator(values.begin()), std::move_iterator(values.end()));
    }

    std::vector<T> _values;
};
