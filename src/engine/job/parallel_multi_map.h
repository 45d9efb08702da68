#pragma once

#include <algorithm>

#include "engine/job/key_index.h"
#include "engine/job/pass_output.h"

// A map from a key to one or more values, filled by parallel jobs. Iterates in the same order on every device:
//
//     for (const auto& [building, attacks] : attacksOnBuildings) ...
template <typename Key, typename Value>
class ParallelMultiMap : PassOutput<std::pair<Key, Value>> {
    struct Group {
        Key key;
        std::vector<Value> values;  // Empty if the key was removed.
    };

public:
    void Add(Key key, Value value) { this->Append({std::move(key), std::move(value)}); }

    std::span<const Value> Find(const Key& key) const {
        const int place = _places.Find(key);
        return place == _places.Absent ? std::span<const Value>() : _groups[place].values;
    }

    void Remove(const Key& key);
    void Remove(const Key& key, const Value& value);  // Removes all values equal to `value`.
    void Clear();

    class Walk {
    public:
        Walk(const Group* group, const Group* end) : _group(group), _end(end) { PassRemoved(); }
        const Group& operator*() const { return *_group; }
        Walk& operator++() { return ++_group, PassRemoved(), *this; }
        bool operator==(const Walk&) const = default;

    private:
        void PassRemoved() {
            while (_group != _end && _group->values.empty()) ++_group;
        }
        const Group *_group, *_end;
    };
    Walk begin() const { return {_groups.data(), _groups.data() + _used}; }
    Walk end() const { return {_groups.data() + _used, _groups.data() + _used}; }

private:
    static constexpr size_t FirstRoom = 64;  // A new group has memory for this many values.

    void Take(std::span<std::pair<Key, Value>> entries) override;
    int NewPlace();

    std::vector<Group> _groups;  // Groups from `_used` on are free; they keep their memory.
    int _used = 0;
    std::vector<int> _freed;
    KeyIndex<Key> _places;
};

template <typename Key, typename Value>
void ParallelMultiMap<Key, Value>::Remove(const Key& key) {
    const int place = _places.Find(key);
    if (place == _places.Absent) return;
    _groups[place].values.clear();
    _freed.push_back(place);
    _places.Remove(key);
}

template <typename Key, typename Value>
void ParallelMultiMap<Key, Value>::Remove(const Key& key, const Value& value) {
    const int place = _places.Find(key);
    if (place == _places.Absent) return;
    std::erase(_groups[place].values, value);
    if (_groups[place].values.empty()) Remove(key);
}

template <typename Key, typename Value>
void ParallelMultiMap<Key, Value>::Clear() {
    for (int place = 0; place < _used; ++place) _groups[place].values.clear();
    _used = 0;
    _freed.clear();
    _places.Clear();
}

template <typename Key, typename Value>
void ParallelMultiMap<Key, Value>::Take(std::span<std::pair<Key, Value>> entries) {
    for (auto& [key, value] : entries) {
        int& place = _places[key];
        if (place == _places.Absent) {
            place = NewPlace();
            _groups[place].key = key;
        }
        _groups[place].values.push_back(std::move(value));
    }
}

template <typename Key, typename Value>
int ParallelMultiMap<Key, Value>::NewPlace() {
    if (!_freed.empty()) {
        const int place = _freed.back();
        _freed.pop_back();
        return place;
    }
    if (_used == int(_groups.size())) _groups.emplace_back().values.reserve(FirstRoom);
    return _used++;
}
