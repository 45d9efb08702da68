#pragma once

#include <algorithm>
#include <vector>

// Returns the value with the lowest priority first. The order of equal priorities affects paths.
template <typename T>
class PriorityQueueArr {
public:
    // Takes at most `size` values between two calls of Clear.
    explicit PriorityQueueArr(size_t size) : _entries(2 * size) { Clear(); }

    size_t Count() const { return size_t(_end - _begin); }
    void Clear() { _begin = _end = _entries.data() + _entries.size() / 2; }

    void Enqueue(T value, int priority) {
        Entry* place = Find(priority);
        if (place - _begin < _end - place) {
            std::move(_begin, place, _begin - 1);
            --_begin;
            --place;
        } else {
            std::move_backward(place, _end, _end + 1);
            ++_end;
        }
        *place = {priority, value};
    }

    const T& Peek() const { return (_end - 1)->value; }
    T Dequeue() { return (--_end)->value; }

private:
    struct Entry {
        int priority;
        T value;
    };

    // Finds the position for a new entry by binary search, which stops at any entry of equal priority.
    Entry* Find(int priority) const {
        Entry *low = _begin, *high = _end;
        while (low < high) {
            Entry* middle = low + (high - 1 - low) / 2;
            if (priority == middle->priority) return middle;
            if (priority < middle->priority) {
                low = middle + 1;
            } else {
                high = middle;
            }
        }
        return low;
    }

    std::vector<Entry> _entries;  // In use from _begin to _end, by descending priority.
    Entry* _begin;
    Entry* _end;
};
