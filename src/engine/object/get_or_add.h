/*
 * Returns the component of type T, adding one only if the object has none.
 */
#pragma once

#include "engine/object/object.h"

template <typename T>
Ref<T> GetOrAddComponent(Object& object) {
    const Ref<T> present = object.Get<T>();
    return present ? present : object.Add<T>();
}
