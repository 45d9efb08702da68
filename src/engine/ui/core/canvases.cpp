/*
 * Keeps the element trees sorted from back to front, and lays out, paints and hit-tests them.
 * Painting walks a tree from parent to child, and casting walks the reverse way, so that the
 * picture in front is hit first. Both walks pass an ElementState down, which the parts of each
 * element amend. An element that stands apart is left out of its parent's walk and is reached only
 * through its own tree.
 */
#include "engine/ui/core/canvases.h"

#include <algorithm>
#include <typeinfo>

#include "engine/base/guarded.h"
#include "engine/ui/paint/painter.h"

namespace {

bool IsShownItself(const RectTransform& element) {
    const Vector3 scale = element.GetObject().LocalScale();
    return element.GetObject().IsActiveItself() && scale.x != 0 && scale.y != 0;
}

bool IsWalkedWithParent(const RectTransform& element) {
    return IsShownItself(element) &&
           std::ranges::none_of(element.Parts(), [](const Ref<ElementPart>& part) { return part->StandsApart(); });
}

// A tree may start below an element of another tree, such as a nested canvas. It still takes over
// the opacity and the flags from there, but not the swell.
ElementState StateAbove(const RectTransform& element) {
    return element.Parent() ? element.Parent()->State() : ElementState{};
}

ElementState AmendedBy(const RectTransform& element, ElementState state) {
    // The swell from above is already part of Swelling. Passing it on here would apply it again at
    // each level.
    state.swell = 1;
    for (const Ref<ElementPart>& part : element.Parts()) part->Amend(state);
    return state;
}

// Scales an element on the screen by its own `swell` and those of the elements above it in its tree.
struct Swelling {
    float scale = 1;
    Vector2 offset;

    Swelling Around(Vector2 middle, float swell) const {
        // Keeps `middle` in place. From scale 1 and offset 0, a swell of 0.9 around x = 100 gives
        // an offset of 10, so 100 stays at 100 and 200 moves to 190.
        return {scale * swell, offset + middle * (scale * (1 - swell))};
    }

    Matrix4 Applied(const Matrix4& place) const {
        return scale == 1 ? place : Matrix4::Placed({offset.x, offset.y, 0}, {}, {scale, scale, 1}) * place;
    }
};

// Visits invisible elements, too, because a group below them may ignore their opacity.
void PaintElement(const RectTransform& element, ElementState state, Swelling swelling, Painter& painter) {
    state = AmendedBy(element, state);
    if (state.swell != 1) swelling = swelling.Around(element.ToScreen(element.GetRect().Center()), state.swell);
    int clips = 0;
    if (!element.Parts().empty()) painter.SetPlace(swelling.Applied(element.GetObject().ToWorld()));
    for (const Ref<ElementPart>& ref : element.Parts()) {
        ElementPart& part = *ref;
        // Set anew for each part, so that what one part changes in the painter doesn't affect the
        // next.
        painter.opacity = state.opacity;
        painter.gray = state.gray;
        painter.additive = false;
        if (state.opacity > 0) Guarded(typeid(part), [&] { part.Paint(painter); });
    }
    // Clips are pushed after the element's own parts are painted, so they cut off only its
    // children.
    for (const Ref<ElementPart>& part : element.Parts()) clips += part->ClipChildren(painter);
    for (const Ref<RectTransform>& child : element.Children()) {
        if (IsWalkedWithParent(*child)) PaintElement(*child, state, swelling, painter);
    }
    // Each pushed clip must be popped, or it would also cut off the elements that are painted
    // next.
    for (; clips > 0; --clips) painter.Pop();
}

// Calls `found` for the objects that are hit at a pixel, from front to back, until it returns true.
template <typename Found>
bool CastInto(const RectTransform& element, ElementState state, Vector2 pixel, Found& found) {
    // The swell is not used in hit tests, so a control that shrinks under a press keeps its full
    // touch area.
    state = AmendedBy(element, state);
    const auto parts = element.Parts();
    // Outside a clip the children are skipped, but the element itself can still be hit.
    if (std::ranges::all_of(parts, [&](const Ref<ElementPart>& part) { return part->LetsTouchIn(pixel); })) {
        const auto children = element.Children();
        for (auto child = children.rbegin(); child != children.rend(); ++child) {
            if (IsWalkedWithParent(**child) && CastInto(**child, state, pixel, found)) return true;
        }
    }
    const auto blocks = [&](const Ref<ElementPart>& part) { return part->BlocksTouch(pixel); };
    // Tested after the children, which are in front. The flag doesn't stop the walk above, because
    // a group below may ignore it.
    return state.blocksRaycasts && std::ranges::any_of(parts, blocks) && found(element.GetObject());
}

}  // namespace

void Canvases::Add(RectTransform& top, int sortingOrder) {
    // Removing the old entry first keeps a tree from being listed twice and lets Add change its
    // order.
    Remove(top);
    // The upper bound lies behind equal orders: adding 5 to 0, 5, 5, 10 inserts it just before the
    // 10.
    _trees.insert(std::ranges::upper_bound(_trees, sortingOrder, {}, &Tree::sortingOrder), {top, sortingOrder});
}

void Canvases::Remove(const RectTransform& top) {
    // Also clears out trees whose top element no longer exists.
    std::erase_if(_trees, [&](const Tree& tree) { return !tree.top || tree.top.TryGet() == &top; });
}

// Visits the top element of each tree. If a visit throws, logs the exception and goes on with the next tree.
template <typename Visitor>
void Canvases::ForEachTop(const char* failure, Visitor visit) const {
    // Uses an index and reads the size each time, because a visit that adds or removes a tree
    // would invalidate iterators.
    for (size_t next = 0; next < _trees.size(); ++next) Guarded(failure, [&] { visit(*_trees[next].top); });
}

void Canvases::LayOut() {
    ForEachTop("Layout failed", [](RectTransform& top) { top.RebuildLayoutNow(); });
}

void Canvases::Paint(Painter& painter) const {
    ForEachTop("Painting failed", [&](const RectTransform& top) {
        if (IsShownItself(top)) PaintElement(top, StateAbove(top), {}, painter);
    });
}

template <typename Found>
void Canvases::Cast(Vector2 pixel, Found found) const {
    for (auto tree = _trees.rbegin(); tree != _trees.rend(); ++tree) {
        if (IsShownItself(*tree->top) && CastInto(*tree->top, StateAbove(*tree->top), pixel, found)) return;
    }
}

Ref<Object> Canvases::Raycast(Vector2 pixel) const {
    Ref<Object> foremost;
    // Returning true ends the cast at the first hit.
    Cast(pixel, [&](Object& hit) { return foremost = hit, true; });
    return foremost;
}

std::vector<Ref<Object>> Canvases::RaycastAll(Vector2 pixel) const {
    std::vector<Ref<Object>> hits;
    // Returning false lets the cast go on to what lies behind.
    Cast(pixel, [&](Object& hit) { return hits.emplace_back(hit), false; });
    return hits;
}
