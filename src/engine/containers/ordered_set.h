/*
 * Wraps OrderedPlaces with the key itself as the entry, and adds the check for duplicates that the
 * table leaves to its caller. Keys are stored as const, because a changed key would no longer
 * match its bucket.
 */
#pragma once

#include <initializer_list>

#include "engine/containers/ordered_places.h"

// A set with the iteration order of OrderedMap. Keys may be added and removed during iteration.
template <typename Key>
class OrderedSet {
    using Places = OrderedPlaces<Key, const Key>;

public:
    using value_type = Key;
    using const_iterator = typename Places::template Walk<const Key>;

    OrderedSet() = default;
    OrderedSet(std::initializer_list<Key> keys) {
        for (const Key& key : keys) Add(key);
    }

    size_t Count() const { return _places.Count(); }
    bool Empty() const { return Count() == 0; }
    bool Contains(KeyArgument<Key> key) const { return _places.Find(key); }

    bool Add(KeyArgument<Key> key) {
        if (Contains(key)) return false;
        // The first argument chooses the bucket, and the second becomes the stored key.
        _places.Add(key, key);
        return true;
    }

    bool Remove(KeyArgument<Key> key) { return _places.Remove(key); }
    void Clear() { _places.Clear(); }

    const_iterator begin() const { return _places.template Begin<const Key>(); }
    const_iterator end() const { return _places.template End<const Key>(); }

private:
    Places _places;
};
