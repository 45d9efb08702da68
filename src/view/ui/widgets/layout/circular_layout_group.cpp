/*
 * Spreads an object's active children evenly over a circle. The list of placed children is kept
 * between arrangements, so slots follow the order in which children were first found, not their
 * present sibling order. Arranging happens at the start, on request and, if enabled, from the
 * update while a match view can be found.
 */
#include "view/ui/widgets/layout/circular_layout_group.h"

#include <algorithm>
#include <cmath>
#include <functional>

#include "engine/ui/core/rect_transform.h"
#include "sim/core/game_timer.h"
#include "sim/match/match_view.h"

void CircularLayoutGroup::ArrangeChildren() {
    const Object& holder = GetObject();
    const auto isPlaced = [&](const Ref<Object>& child) {
        return child && child->IsActiveItself() && child->Parent().TryGet() == &holder &&
               child->SiblingIndex() < holder.ChildCount();
    };
    std::erase_if(_activatedChildrenList, std::not_fn(isPlaced));
    for (int index = 0; index < holder.ChildCount(); ++index) {
        const Ref<Object> child = holder.Child(index);
        if (isPlaced(child) && std::ranges::count(_activatedChildrenList, child) == 0)
            _activatedChildrenList.push_back(child);
    }

    // With 3 of 4 children active and startAngle 90, the angles are 90, 180 and 270 degrees, or
    // 90, 210 and 330 with autoFill.
    const float slots = autoFill ? float(_activatedChildrenList.size()) : float(holder.ChildCount());
    for (size_t slot = 0; slot < _activatedChildrenList.size(); ++slot) {
        Object& child = *_activatedChildrenList[slot];
        const float angle = Radians(360 / slots * float(slot) + startAngle);
        RectTransform::Of(child).SetSize(cellSize);
        child.SetLocalPosition({radius * std::cos(angle), radius * std::sin(angle), 0});
    }
}

void CircularLayoutGroup::Updated() {
    const MatchView* match = refreshWhenUpdate ? GetScope().Find<MatchView>() : nullptr;
    if (!match) return;
    const Fix now = match->Read<GameTimer>().CurrentTime();
    if (now < _nextRefresh) return;
    // Counts from now, so a long pause is followed by one arrangement, not several.
    _nextRefresh = now + Fix(1) / Fix(2);
    ArrangeChildren();
}
