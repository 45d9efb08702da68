/*
 * Describes a component type by its index, its size and three functions, so that a table can
 * handle columns of raw memory without knowing the type. Of fills these in for a given T. Copy and
 * move construct their values in raw memory, while move and destroy leave raw memory behind.
 */
#pragma once

#include <cstddef>
#include <cstdint>
#include <cstring>
#include <memory>
#include <new>
#include <type_traits>
#include <utility>

#include "engine/base/type_index.h"

struct ColumnType {
    uint32_t index;
    size_t size;
    void (*copy)(void* to, const void* from);
    // Leaves `from` as raw memory. The ranges may overlap if `to` is the lower one.
    void (*move)(void* to, void* from, int count);
    void (*destroy)(void* values, int count);

    template <typename T>
    static uint32_t IndexOf() {
        // Without const, so that a query for const T finds the column of T.
        return TypeIndexes<ColumnType>::Of<std::remove_const_t<T>>();
    }

    template <typename T>
    static ColumnType Of();
};

template <typename T>
ColumnType ColumnType::Of() {
    static_assert(std::is_copy_constructible_v<T>, "a component is copied with its entity");
    // An exception halfway through a move would leave a column partly moved.
    static_assert(std::is_nothrow_move_constructible_v<T>, "a component moves when others come and go");
    return {
        .index = IndexOf<T>(),
        .size = sizeof(T),
        .copy = [](void* to, const void* from) { new (to) T(*static_cast<const T*>(from)); },
        .move =
            [](void* to, void* from, int count) {
                if constexpr (std::is_trivially_copyable_v<T>) {
                    std::memmove(to, from, count * sizeof(T));
                } else {
                    // Goes upward and destroys each source at once. When rows 2 and 3 move to 1
                    // and 2, row 2 is raw memory again before the value of row 3 arrives there.
                    for (int i = 0; i < count; ++i) {
                        T& value = static_cast<T*>(from)[i];
                        new (static_cast<T*>(to) + i) T(std::move(value));
                        value.~T();
                    }
                }
            },
        .destroy = [](void* values, int count) { std::destroy_n(static_cast<T*>(values), count); },
    };
}
