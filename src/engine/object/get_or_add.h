#pragma once

#include "engine/object/object.h"

// The object's component of that class, which is added when it is missing.
template <typename T>
Ref<T> GetOrAddComponent(Object& object) {
    const Ref<T> present = object.Get<T>();
    return present ? present : object.Add<T>();
}
