#pragma once

#include "engine/object/object.h"

// Whether an object is the whole itself or stands anywhere below it. Null is part of nothing.
inline bool IsPartOf(Ref<Object> part, const Object& whole) {
    while (part && part.TryGet() != &whole) part = part->Parent();
    return bool(part);
}
