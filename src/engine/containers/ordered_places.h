/*
 * Keeps entries in numbered places, in chunks that stay put while the table grows, and links the
 * places into hash buckets for look-ups by key. Iteration goes through the places by number and
 * skips freed ones, so it follows the order of adding until a removed entry's place is used again.
 * A pointer to an entry holds until that entry is removed or the table is cleared or destroyed,
 * whatever else is added. Callers must try Find before Add, because Add does not look for
 * duplicates.
 */
#pragma once

#include <algorithm>
#include <bit>
#include <cstddef>
#include <cstdint>
#include <functional>
#include <iterator>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>
#include <vector>

// The type of a key in look-ups. Strings are passed as views.
template <typename Key>
using KeyArgument = std::conditional_t<std::is_same_v<Key, std::string>, std::string_view, const Key&>;

// The hash table of OrderedMap and OrderedSet.
template <typename Key, typename Entry>
class OrderedPlaces {
    struct Place {
        std::optional<Entry> entry;
        Place* next = nullptr;
    };

public:
    // An iterator that stays valid while entries are added and removed.
    template <typename E>
    class Walk {
    public:
        using iterator_category = std::forward_iterator_tag;
        using value_type = std::remove_const_t<E>;
        using difference_type = std::ptrdiff_t;
        using pointer = E*;
        using reference = E&;

        Walk() = default;
        Walk(const OrderedPlaces* places, size_t start) : _places(places), _index(start) { PassFreed(); }

        E& operator*() const { return *_places->At(_index).entry; }
        E* operator->() const { return &**this; }
        // If the current entry was removed meanwhile, the index still stands, so the walk goes on
        // to the next filled place.
        Walk& operator++() { return ++_index, PassFreed(), *this; }
        Walk operator++(int) {
            const Walk before = *this;
            ++*this;
            return before;
        }
        // An index at or past _used counts as the end, so a walk that ran out equals End although
        // its index is not SIZE_MAX.
        bool operator==(const Walk& other) const { return _index == other._index || (AtEnd() && other.AtEnd()); }

    private:
        bool AtEnd() const { return _index >= _places->_used; }
        void PassFreed() {
            while (!AtEnd() && !_places->At(_index).entry) ++_index;
        }

        const OrderedPlaces* _places = nullptr;
        size_t _index = 0;
    };
    template <typename E>
    Walk<E> Begin() const {
        return {this, 0};
    }
    template <typename E>
    Walk<E> End() const {
        return {this, SIZE_MAX};
    }

    OrderedPlaces() = default;
    OrderedPlaces(const OrderedPlaces& other) {
        // Adding in iteration order keeps that order and closes the gaps of freed places.
        for (auto entry = other.Begin<Entry>(); entry != other.End<Entry>(); ++entry) Add(KeyOf(*entry), *entry);
    }
    OrderedPlaces(OrderedPlaces&& other) noexcept { Swap(other); }
    OrderedPlaces& operator=(OrderedPlaces other) noexcept { return Swap(other), *this; }

    size_t Count() const { return _used - _freed.size(); }

    Entry* Find(KeyArgument<Key> key) const {
        // BucketOf cannot work without buckets, and there are none before the first Add.
        if (_buckets.empty()) return nullptr;
        for (Place* place = _buckets[BucketOf(key)]; place; place = place->next) {
            if (KeyOf(*place->entry) == key) return &*place->entry;
        }
        return nullptr;
    }

    // The key must be new.
    template <typename... Arguments>
    Entry& Add(KeyArgument<Key> key, Arguments&&... arguments) {
        // Must come before the bucket is looked up, since Grow replaces the bucket array. With 4
        // buckets, the fifth entry doubles them to 8.
        if (Count() >= _buckets.size()) Grow();
        Place*& bucket = _buckets[BucketOf(key)];
        Place& place = TakePlace();
        place.entry.emplace(std::forward<Arguments>(arguments)...);
        place.next = std::exchange(bucket, &place);
        return *place.entry;
    }

    bool Remove(KeyArgument<Key> key) {
        if (_buckets.empty()) return false;
        // `link` is the pointer that leads to the place, so the first place of a bucket is
        // unlinked in the same way as a later one.
        for (Place** link = &_buckets[BucketOf(key)]; *link; link = &(*link)->next) {
            Place* place = *link;
            if (!(KeyOf(*place->entry) == key)) continue;
            *link = place->next;
            // `key` may refer to this very entry, so it must not be read from here on.
            place->entry.reset();
            _freed.push_back(place);
            return true;
        }
        return false;
    }

    void Clear() {
        // The chunks and the number of buckets are kept for the next entries.
        for (size_t index = 0; index < _used; ++index) At(index).entry.reset();
        std::fill(_buckets.begin(), _buckets.end(), nullptr);
        _freed.clear();
        _used = 0;
    }

private:
    static constexpr size_t FirstChunk = 4;  // Each further chunk is twice as long.

    static const Key& KeyOf(const Entry& entry) {
        if constexpr (std::is_same_v<Entry, const Key>) {
            return entry;
        } else {
            return entry.first;
        }
    }

    Place& At(size_t index) const {
        // The chunks hold 4, 8, 16 and so on, so chunk n begins at index 4 * (2^n - 1). Index 13
        // gives 13 / 4 + 1 = 4, hence chunk 2, which begins at 12, and position 1 within it.
        const size_t chunk = std::bit_width(index / FirstChunk + 1) - 1;
        return _chunks[chunk][index - FirstChunk * ((size_t(1) << chunk) - 1)];
    }

    Place& TakePlace() {
        if (!_freed.empty()) {
            Place* place = _freed.back();
            _freed.pop_back();
            return *place;
        }
        // True when the chunks are used up: one chunk holds 4 places, two hold 12.
        if (_used == FirstChunk * ((size_t(1) << _chunks.size()) - 1)) {
            _chunks.push_back(std::make_unique<Place[]>(FirstChunk << _chunks.size()));
        }
        return At(_used++);
    }

    // Mixes the hash, because std::hash of a number is the number itself.
    size_t BucketOf(KeyArgument<Key> key) const {
        const size_t hash = std::hash<std::remove_cvref_t<KeyArgument<Key>>>()(key) * 0x9E3779B97F4A7C15u;
        // Takes the top bits: 8 buckets need 3 bits, so the shift is 61. The number of buckets
        // must be a power of two above 1, which Grow ensures by starting at 4 and doubling.
        return hash >> (64 - std::bit_width(_buckets.size() - 1));
    }

    void Grow() {
        _buckets.assign(_buckets.empty() ? 4 : _buckets.size() * 2, nullptr);
        for (size_t index = 0; index < _used; ++index) {
            Place& place = At(index);
            // Entries stay where they are and only their links change. Freed places belong to no
            // bucket.
            if (place.entry) place.next = std::exchange(_buckets[BucketOf(KeyOf(*place.entry))], &place);
        }
    }

    void Swap(OrderedPlaces& other) noexcept {
        std::swap(_chunks, other._chunks);
        std::swap(_used, other._used);
        std::swap(_freed, other._freed);
        std::swap(_buckets, other._buckets);
    }

    std::vector<std::unique_ptr<Place[]>> _chunks;
    size_t _used = 0;  // Includes the freed places.
    std::vector<Place*> _freed;
    std::vector<Place*> _buckets;
};
