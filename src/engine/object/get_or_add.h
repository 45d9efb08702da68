#pragma once

#include "engine/object/object.h"

// The object's component of class T. Adds one if it is missing.
template <typename T>
Ref<T> GetOrAddComponent(Object& object) {
    const Ref<T> present = object.Get<T>();
    return present ? present : object.Add<T>();
}
