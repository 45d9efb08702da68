#pragma once

#include <initializer_list>

#include "engine/base/absent_error.h"
#include "engine/containers/ordered_places.h"

// A map that iterates in insertion order, except that a new entry takes the place that was freed last.
// The game's rules depend on this order.
//
// The map may change during iteration, and its entries never move in memory:
//
//     for (auto& [id, timer] : timers) timer.Run();  // May add and remove timers.
template <typename Key, typename Value>
class OrderedMap {
    using Entry = std::pair<const Key, Value>;
    using Places = OrderedPlaces<Key, Entry>;

public:
    using value_type = Entry;
    using iterator = typename Places::template Walk<Entry>;
    using const_iterator = typename Places::template Walk<const Entry>;

    OrderedMap() = default;
    OrderedMap(std::initializer_list<Entry> entries) {
        for (const Entry& entry : entries) TryAdd(entry.first, entry.second);
    }

    size_t Count() const { return _places.Count(); }
    size_t size() const { return Count(); }
    bool Empty() const { return Count() == 0; }
    bool ContainsKey(KeyArgument<Key> key) const { return _places.Find(key); }

    // Null when the key is absent.
    Value* Find(KeyArgument<Key> key) { return ValueOf(_places.Find(key)); }
    const Value* Find(KeyArgument<Key> key) const { return ValueOf(_places.Find(key)); }

    // Throws AbsentError when the key is absent.
    Value& At(KeyArgument<Key> key) { return Present(Find(key)); }
    const Value& At(KeyArgument<Key> key) const { return Present(Find(key)); }

    Value GetValueOrDefault(KeyArgument<Key> key, Value otherwise = {}) const {
        const Value* value = Find(key);
        return value ? *value : std::move(otherwise);
    }

    // Adds an empty value when the key is absent.
    Value& operator[](KeyArgument<Key> key) {
        if (Value* value = Find(key)) return *value;
        return _places.Add(key, std::piecewise_construct, std::forward_as_tuple(key), std::tuple()).second;
    }

    bool TryAdd(KeyArgument<Key> key, Value value) {
        if (ContainsKey(key)) return false;
        _places.Add(key, key, std::move(value));
        return true;
    }

    bool Remove(KeyArgument<Key> key) { return _places.Remove(key); }
    void Clear() { _places.Clear(); }

    iterator begin() { return _places.template Begin<Entry>(); }
    iterator end() { return _places.template End<Entry>(); }
    const_iterator begin() const { return _places.template Begin<const Entry>(); }
    const_iterator end() const { return _places.template End<const Entry>(); }

private:
    static Value* ValueOf(Entry* entry) { return entry ? &entry->second : nullptr; }

    template <typename T>
    static T& Present(T* value) {
        if (!value) throw AbsentError("key of a map");
        return *value;
    }

    Places _places;
};
