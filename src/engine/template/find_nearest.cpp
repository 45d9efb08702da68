/*
 * Searches the object tree level by level, so that a match near the top wins over deeper ones.
 */
#include "engine/template/find_nearest.h"

#include <algorithm>
#include <iterator>
#include <string>
#include <vector>

#include "engine/record/json_reader.h"

Ref<Object> FindNearest(const JsonReader& json, const Object& top, std::string_view path) {
    Ref<Object> found = top.Child(path);
    for (std::vector<Ref<Object>> level = top.Children(); !found && !level.empty();) {
        std::vector<Ref<Object>> next;
        for (const Ref<Object>& object : level) {
            const Ref<Object> child = object->Child(path);
            // The whole level is checked before the loop ends: for the path "x", a/x and b/x
            // clash, but an x directly below top is returned before either is seen.
            if (child && found) json.Fail("more than one object " + std::string(path));
            if (child) found = child;
            std::ranges::copy(object->Children(), std::back_inserter(next));
        }
        level = std::move(next);
    }
    return found;
}
