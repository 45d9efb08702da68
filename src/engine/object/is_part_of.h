#pragma once

#include "engine/object/object.h"

// Whether `part` is `whole` itself or anywhere below it. False if `part` is null.
inline bool IsPartOf(Ref<Object> part, const Object& whole) {
    while (part && part.TryGet() != &whole) part = part->Parent();
    return bool(part);
}
