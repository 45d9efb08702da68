#pragma once

#include <algorithm>
#include <list>

// Returns the value with the lowest priority first. Not used yet.
template <typename T>
class PriorityQueue {
public:
    size_t Count() const { return _entries.size(); }
    void Clear() { _entries.clear(); }

    void Enqueue(T value, int priority) {
        const auto next =
            std::ranges::find_if(_entries, [&](const Entry& entry) { return entry.priority >= priority; });
        _entries.insert(next, {priority, std::move(value)});
    }

    const T& Peek() const { return _entries.front().value; }

    T Dequeue() {
        T value = std::move(_entries.front().value);
        _entries.pop_front();
        return value;
    }

private:
    struct Entry {
        int priority;
        T value;
    };

    std::list<Entry> _entries;  // The lowest priority first.
};
