/*
 * Sorts field types at compile time, so that generic code can copy a record's fields and visit the
 * links inside it. Each trait is false until a partial specialization matches the exact type.
 */
#pragma once

#include <string>
#include <type_traits>
#include <vector>

#include "engine/object/object.h"
#include "engine/record/json.h"

template <typename... T>
class Event;

template <typename T>
inline constexpr bool IsRef = false;
template <typename T>
inline constexpr bool IsRef<Ref<T>> = true;

template <typename T>
inline constexpr bool IsList = false;
template <typename T>
inline constexpr bool IsList<std::vector<T>> = true;

template <typename T>
inline constexpr bool IsEvent = false;
template <typename... T>
inline constexpr bool IsEvent<Event<T...>> = true;

// Of gives a reference, which would match none of the traits above, so it is stripped here.
template <typename Field, typename Record>
using FieldType = std::remove_cvref_t<decltype(Field::Of(std::declval<Record&>()))>;

// Copies all fields except events and those marked Unsaved.
template <Recorded T>
void CopyFields(const T& from, T& to) {
    ForEachField<T>([&](auto field) {
        if constexpr (field.Mark != FieldMark::Unsaved && !IsEvent<FieldType<decltype(field), T>>) {
            field.Of(to) = field.Of(from);
        }
    });
}

// Calls visit(AnyRef&) for each Ref in a value, its fields and its lists.
template <typename T, typename Visitor>
void ForEachLink(T& value, Visitor& visit) {
    if constexpr (IsRef<T>) {
        visit(value);
    } else if constexpr (IsList<T>) {
        for (auto& element : value) ForEachLink(element, visit);
    } else if constexpr (Recorded<T>) {
        // Unsaved fields are visited too, unlike in CopyFields. The recursion finds a Ref in a
        // record in a list, and ends at values that are none of the three kinds.
        ForEachField<T>([&](auto field) { ForEachLink(field.Of(value), visit); });
    }
}
