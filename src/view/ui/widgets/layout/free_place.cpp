/*
 * Collects the screen areas that visible elements occupy, and computes how far a rectangle must
 * move to clear them or to enter a view. FindTaken walks a tree depth first and appends to the
 * caller's list, which WayPast can then search. WayInto needs no such list.
 */
#include "view/ui/widgets/layout/free_place.h"

#include <algorithm>

#include "engine/base/scope.h"
#include "engine/screen/screen.h"
#include "engine/ui/controls/button.h"
#include "engine/ui/core/graphic.h"
#include "engine/ui/core/mask.h"
#include "view/ui/widgets/layout/stands_aside.h"

namespace {

// Whether an element must stay visible: a button, or a text or picture without children.
bool HasContent(const RectTransform& element) {
    const bool isGround = !element.Children().empty();
    return std::ranges::any_of(element.Parts(), [isGround](const Ref<ElementPart>& part) {
        return dynamic_cast<const Button*>(&*part) || (!isGround && dynamic_cast<const Graphic*>(&*part));
    });
}

}  // namespace

bool FindTaken(const RectTransform& tree, std::vector<Rect>& places, const Object* end) {
    const Object& object = tree.GetObject();
    if (&object == end) return false;
    ElementState state;
    for (const Ref<ElementPart>& part : tree.Parts()) part->Amend(state);
    // An invisible branch is skipped as a whole, and true lets the search go on with its siblings.
    if (!object.IsActive() || state.opacity <= 0) return true;
    if (const Ref<StandsAside> news = object.Get<StandsAside>()) {
        places.push_back(news->Place());
        return true;
    }
    const Rect place = tree.WorldRect();
    // An element as wide as the screen counts as a backdrop: it adds no area itself, but its
    // children are still searched.
    const bool isCover = place.width >= float(object.GetScope().Need<Screen>().Width());
    if (!isCover && HasContent(tree)) places.push_back(place);

    // Marks where the children's areas begin, so that the mask clips these and not the ones found
    // earlier.
    const size_t first = places.size();
    const auto search = [&](const Ref<RectTransform>& child) { return FindTaken(*child, places, end); };
    // Stops at the first false, so nothing behind `end` in the order of children is added.
    const bool isWhole = std::ranges::all_of(tree.Children(), search);
    if (object.Get<Mask>()) {  // Parts that are scrolled away take no place.
        for (size_t i = first; i < places.size(); ++i) places[i] = Intersection(places[i], place);
    }
    return isWhole;
}

Vector2 WayPast(const std::vector<Rect>& taken, const Rect& own, Vector2 direction) {
    constexpr float Gap = 3;
    Vector2 way;
    const auto isCovered = [&](const Rect& rect) { return !Intersection(Moved(own, way), rect).IsEmpty(); };
    // Each move is computed from `own`, not added to the last one: if `own` spans y 0 to 10 and
    // goes up past an area from 5 to 20, way.y is 20 - 0 + 3 = 23. The search then restarts,
    // because the new position may cover an area that was clear before. A zero `direction` would
    // never end the loop.
    for (auto next = taken.begin(); (next = std::ranges::find_if(taken, isCovered)) != taken.end();) {
        if (direction.x > 0) way.x = next->Max().x - own.x + Gap;
        if (direction.x < 0) way.x = next->x - own.Max().x - Gap;
        if (direction.y > 0) way.y = next->Max().y - own.y + Gap;
        if (direction.y < 0) way.y = next->y - own.Max().y - Gap;
    }
    return way;
}

Vector2 WayInto(const Rect& view, const Rect& own) {
    // For a view from 0 to 100 and a rectangle from 90 to 120, first is -90 and last is -20, so it
    // moves by -20. If it spans -20 to 130, first is 20 and wins over last, -30.
    const Vector2 first = view.Min() - own.Min(), last = view.Max() - own.Max();
    return {std::max(first.x, std::min(last.x, 0.0f)), std::max(first.y, std::min(last.y, 0.0f))};
}
