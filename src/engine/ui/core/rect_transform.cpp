/*
 * Computes where an element lies and writes it to its object's local position. Anchors, size and
 * pivot pass through Resolve, which sets `_rect` and goes on to the children if the rectangle
 * changed. Follow has to place an element first; until then Resolve does nothing. Layout work is
 * only marked at first: `_layout` holds the extent, the given length and the arranged flag of each
 * axis, and `_pending` marks the way from the root to the work. LayOut does it later, or
 * RebuildLayoutNow at once. `_children` and `_parts` are caches that Rearranged clears.
 */
#include "engine/ui/core/rect_transform.h"

#include <algorithm>
#include <limits>

namespace {

constexpr int MostLayoutPasses = 4;  // Prevents an endless loop if sizes depend on one another.

template <typename Question>
bool AnyPartOf(const RectTransform& element, Question question) {
    return std::ranges::any_of(element.Parts(), [&](const Ref<ElementPart>& part) { return question(*part); });
}

}  // namespace

// Adds the component where it is missing, so Follow can pass through plain objects on its way
// down.
RectTransform& RectTransform::Of(Object& object) {
    const Ref<RectTransform> known = object.Get<RectTransform>();
    return known ? *known : *object.Add<RectTransform>();
}

void RectTransform::SetPlacement(Anchor anchor, Vector2 anchoredPosition, Vector2 sizeDelta) {
    _anchor = Anchors::Of(anchor);
    // Replaces any pivot set before, so a different one has to be set after this call.
    _pivot = _anchor->Middle();
    _size = sizeDelta;
    MoveTo(anchoredPosition);
    MarkLayoutDirty();
    Resolve();
}

// Includes moves made directly on the object. If `_at.x` is 10, `_position.x` is 60 and the object
// now stands at 65, the result is 15.
Vector2 RectTransform::AnchoredPosition() const {
    const Vector3 position = GetObject().LocalPosition();
    return _at + (Vector2{position.x, position.y} - _position);
}

void RectTransform::SetAnchoredPosition(Vector2 position) { MoveTo(position); }

void RectTransform::SetSizeDelta(Vector2 size) {
    if (size == _size) return;
    _size = size;
    MarkLayoutDirty();
    Resolve();
}

// In a parent 300 wide, an element stretched from 0 to 1 needs a size delta of -100 to become 200
// wide. Under a parent that arranges it, the room counts as 0, so the size is stored as it is and
// Measure can read it.
void RectTransform::SetSize(Vector2 size) {
    const Anchors anchors = GetAnchors();
    const Vector2 room = Parent() && !ArrangingParent() ? Parent()->Size() : Vector2{};
    const Vector2 span = anchors.max - anchors.min;
    SetSizeDelta(size - Vector2{room.x * span.x, room.y * span.y});
}

// Without anchors of its own, an element with no size fills its parent and one with a size is
// centred.
Anchors RectTransform::GetAnchors() const {
    return _anchor ? *_anchor : Anchors::Of(_size == Vector2{} ? Anchor::Fill : Anchor::Center);
}

void RectTransform::SetAnchors(Anchors anchors) {
    if (anchors == _anchor) return;
    _anchor = anchors;
    MarkLayoutDirty();
    Resolve();
}

void RectTransform::SetPivot(Vector2 pivot) {
    if (pivot == _pivot) return;
    _pivot = pivot;
    MarkLayoutDirty();
    Resolve();
}

std::array<Vector2, 4> RectTransform::WorldCorners() const {
    return {ToScreen(_rect.Min()), ToScreen(_rect.At({0, 1})), ToScreen(_rect.Max()), ToScreen(_rect.At({1, 0}))};
}

// For a rotated element this is the upright box around its four corners, which is larger than the
// element.
Rect RectTransform::WorldRect() const {
    const auto [a, b, c, d] = WorldCorners();
    return Rect::Between({std::min({a.x, b.x, c.x, d.x}), std::min({a.y, b.y, c.y, d.y})},
                         {std::max({a.x, b.x, c.x, d.x}), std::max({a.y, b.y, c.y, d.y})});
}

Vector2 RectTransform::ToScreen(Vector2 ownPoint) const {
    const Vector3 point = GetObject().ToWorld().Point({ownPoint.x, ownPoint.y, 0});
    return {point.x, point.y};
}

// Solves way = x * right + y * up for the element's own x and y. With right (2, 0), up (0, 2), the
// origin at (10, 10) and the pixel (14, 16), the way is (4, 6) and the result (2, 3).
Vector2 RectTransform::FromScreen(Vector2 pixel) const {
    const auto& [right, up, forward, origin] = GetObject().ToWorld().columns;
    const float area = right.x * up.y - right.y * up.x;
    constexpr float Nowhere = std::numeric_limits<float>::max();
    // An element scaled to nothing or seen edge-on has no inverse. The far point lies outside
    // every rectangle of ordinary size.
    if (area == 0) return {Nowhere, Nowhere};
    const Vector2 way = {pixel.x - origin.x, pixel.y - origin.y};
    return {(way.x * up.y - way.y * up.x) / area, (way.y * right.x - way.x * right.y) / area};
}

// The margin is in the element's own units, so it grows and shrinks with the element's scale.
bool RectTransform::Contains(Vector2 pixel, float margin) const {
    return Edges{-margin, -margin, -margin, -margin}.Inside(_rect).Contains(FromScreen(pixel));
}

RectTransform* RectTransform::Parent() const {
    RectTransform* parent = _parent.TryGet();
    // `_parent` can be out of date after the object has moved to another parent. It counts only
    // while it matches the object's real parent.
    return parent && &parent->GetObject() == GetObject().Parent().TryGet() ? parent : nullptr;
}

std::span<const Ref<RectTransform>> RectTransform::Children() const {
    if (!_knowsChildren) {
        _children.clear();
        for (int index = 0; index < GetObject().ChildCount(); ++index) {
            const Object* child = GetObject().Child(index).TryGet();
            if (const auto rect = child ? child->Get<RectTransform>() : Ref<RectTransform>()) _children.push_back(rect);
        }
        _knowsChildren = true;
    }
    return _children;
}

std::span<const Ref<ElementPart>> RectTransform::Parts() const {
    if (!_knowsParts) {
        _parts = GetObject().GetAll<ElementPart>();
        // Disabled parts are left out of the cache, so enabling or disabling one has to be
        // followed by Rearranged.
        std::erase_if(_parts, [](const Ref<ElementPart>& part) { return !part || !part->IsEnabled(); });
        _knowsParts = true;
    }
    return _parts;
}

ElementState RectTransform::State() const {
    ElementState state = Parent() ? Parent()->State() : ElementState{};
    // Everything else is inherited from the parent's state; swell starts anew for each element.
    state.swell = 1;
    for (const Ref<ElementPart>& part : Parts()) part->Amend(state);
    return state;
}

bool RectTransform::IsInReach() const {
    const ElementState state = State();
    const Vector3 scale = GetObject().Scale();
    return state.interactable && state.blocksRaycasts && scale.x != 0 && scale.y != 0;
}

// Accepts an anchor alone, or an array such as [100, 50] for a size or [10, 20, 100, 50] for an
// offset and a size. An anchor may stand anywhere in the array.
void RectTransform::ReadShort(JsonReader& json) {
    if (json.AtText()) return ReadValue(json, _anchor);
    std::vector<float> numbers;
    for (json.BeginArray(); json.NextElement();) {
        json.AtText() ? ReadValue(json, _anchor) : numbers.push_back(json.Float());
    }
    if (numbers.size() != 2 && numbers.size() != 4) json.Fail("expected a size, or an offset and a size");
    if (numbers.size() == 4) _at = {numbers[0], numbers[1]};
    _size = {numbers[numbers.size() - 2], numbers.back()};
}

void RectTransform::Created() {
    // A parent's Follow may have placed this element already.
    if (_placed) return;
    const Ref<Object> above = GetObject().Parent();
    Follow(above ? above->Get<RectTransform>().TryGet() : nullptr);
}

void RectTransform::ChildAdded(Object& child) {
    // Before this element is placed, its children can wait, because Follow visits them all.
    if (_placed) Of(child).Follow(this);
}

void RectTransform::Rearranged() {
    _knowsChildren = _knowsParts = false;
    if (_placed) MarkLayoutDirty();
}

void RectTransform::Follow(RectTransform* parent) {
    // Happens once only, since the margins are added into `_at` and `_size` and would count twice.
    if (!_placed) TakeMargin();
    _placed = true;
    _parent = parent ? Ref<RectTransform>(*parent) : Ref<RectTransform>();
    if (parent) parent->_knowsChildren = false;
    // Lengths given by the former parent must not carry over to the new one.
    _layout = {};
    Resolve();
    // The children come after Resolve, because their sizes and anchor points depend on this
    // rectangle.
    for (int index = 0; index < GetObject().ChildCount(); ++index) Of(*GetObject().Child(index)).Follow(this);
    MarkPending();
}

// Applies the margins. They shrink the element on a stretched axis, and move it on any other axis.
void RectTransform::TakeMargin() {
    // Fixed before `_size` changes below, because unset anchors are derived from the size.
    _anchor = GetAnchors();
    _pivot = Pivot();
    const Vector2 low = {_margin.left, _margin.bottom}, high = {_margin.right, _margin.top};
    for (const Axis axis : BothAxes) {
        const float pivot = Along(axis, *_pivot);
        // On a stretched axis with a pivot of 0.5, margins of 20 at the low and 10 at the high end
        // move the element by 20 * 0.5 - 10 * 0.5 = 5 and take 30 from its size. In a room of 300
        // it then reaches from 20 to 290.
        Along(axis, _at) += Along(axis, low) * (1 - pivot) - Along(axis, high) * pivot;
        if (_anchor->Stretch(axis)) Along(axis, _size) -= Along(axis, low) + Along(axis, high);
    }
}

// The point between the two anchors that corresponds to the pivot, in the parent's coordinates. In
// a parent reaching from -150 to 150, both anchors at 1 give 150.
Vector2 RectTransform::AnchorPoint() const {
    const RectTransform* parent = Parent();
    if (!parent) return {};
    const Anchors anchors = GetAnchors();
    const Vector2 pivot = Pivot();
    return parent->_rect.At({Lerp(anchors.min.x, anchors.max.x, pivot.x), Lerp(anchors.min.y, anchors.max.y, pivot.y)});
}

void RectTransform::Resolve() {
    // `_anchor` and `_pivot` are sure to be set only once TakeMargin has run.
    if (!_placed) return;
    const Vector2 room = Parent() ? Parent()->Size() : Vector2{};
    const Vector2 span = _anchor->max - _anchor->min;
    // A length from the layout replaces the one from the anchors. Without it, a room of 300, a
    // span of 1 and a size of -20 give 280.
    const Vector2 size = {_layout[0].length.value_or(room.x * span.x + _size.x),
                          _layout[1].length.value_or(room.y * span.y + _size.y)};
    const Rect before = _rect;
    _rect = {-_pivot->x * size.x, -_pivot->y * size.y, size.x, size.y};
    // Needed even if the size stays the same, because the parent's rectangle may have moved the
    // anchor point.
    MoveTo(AnchoredPosition());
    // The children depend on this rectangle alone, so an unchanged one ends the walk down.
    if (_rect == before) return;
    Resized(before.Size());
    for (const Ref<RectTransform>& child : Children()) child->Resolve();
}

void RectTransform::MoveTo(Vector2 anchoredPosition) {
    _at = anchoredPosition;
    _position = AnchorPoint() + _at;
    // Keeps the object's own depth.
    GetObject().SetLocalPosition({_position.x, _position.y, GetObject().LocalPosition().z});
}

void RectTransform::MarkLayoutDirty() {
    for (RectTransform* element = this; element;) {
        for (AxisLayout& layout : element->_layout) {
            layout.extent.reset();
            layout.arranged = false;
        }
        element = element->Parent();
        if (element && !element->ArrangesChildren()) break;
    }
    MarkPending();
}

void RectTransform::RebuildLayoutNow() {
    // Starts at the highest ancestor with an unfinished layout, because it may resize this element.
    RectTransform* top = this;
    // Goes all the way up without stopping at the first finished ancestor, because an unfinished
    // one may lie above it.
    for (RectTransform* above = Parent(); above; above = above->Parent()) {
        if (!above->_layout[0].arranged || !above->_layout[1].arranged) top = above;
    }
    for (int pass = 0; pass < MostLayoutPasses && (top->_pending || _pending); ++pass) {
        top->LayOut();
        LayOut();  // `top->LayOut()` skips this element if it is inactive.
    }
}

bool RectTransform::IsInLayout() const {
    return GetObject().IsActiveItself() && !AnyPartOf(*this, [](ElementPart& part) { return part.IgnoresLayout(); });
}

bool RectTransform::FillsLine(Axis axis) const {
    return GetAnchors().Stretch(axis) && Along(axis, _size) <= 0 && !FitsContent(axis);
}

Extent RectTransform::Measure(Axis axis) {
    if (const std::optional<Extent>& known = LayoutOf(axis).extent) return *known;
    const float own = std::max(Along(axis, _size), 0.0f);
    Extent extent = {own, own, 0};
    if (own == 0 || FitsContent(axis)) {
        for (const Ref<ElementPart>& part : Parts()) extent = Larger(extent, part->Measure(axis));
    }
    for (const Ref<ElementPart>& part : Parts()) part->Limit(axis, extent);
    // A minimum raised by a part's Limit also raises the preferred size, which therefore is never
    // below it.
    extent.preferred = std::max(extent.preferred, extent.min);
    LayoutOf(axis).extent = extent;
    return extent;
}

void RectTransform::PlaceAlong(Axis axis, float start, float length) {
    LayoutOf(axis).length = length;
    // Resolve takes over the new length before the position is computed, and may itself move the
    // element.
    Resolve();
    Vector2 position = AnchoredPosition();
    Along(axis, position) = start + Along(axis, Pivot()) * length - Along(axis, AnchorPoint());
    MoveTo(position);
}

bool RectTransform::ArrangesChildren() const {
    return AnyPartOf(*this, [](ElementPart& part) { return part.ArrangesChildren(); });
}

bool RectTransform::FitsContent(Axis axis) const {
    return AnyPartOf(*this, [&](ElementPart& part) { return part.FitsContent(axis); });
}

// An element that ignores the layout gets null even below an arranging parent, so it sizes and
// places itself by its anchors.
RectTransform* RectTransform::ArrangingParent() const {
    RectTransform* parent = Parent();
    if (!parent || !parent->ArrangesChildren()) return nullptr;
    return AnyPartOf(*this, [](ElementPart& part) { return part.IgnoresLayout(); }) ? nullptr : parent;
}

void RectTransform::Resized(Vector2 before) {
    // A new width affects heights, but a new height leaves widths alone. This is why widths can be
    // settled first.
    if (_rect.width != before.x) {
        LayoutOf(Axis::Horizontal).arranged = false;
        for (RectTransform* element = this; element; element = element->ArrangingParent()) {
            element->LayoutOf(Axis::Vertical).extent.reset();  // The new width can change how texts wrap.
            element->LayoutOf(Axis::Vertical).arranged = false;
        }
    }
    if (_rect.height != before.y) LayoutOf(Axis::Vertical).arranged = false;
    MarkPending();
}

void RectTransform::MarkPending() {
    for (RectTransform* element = this; element; element = element->Parent()) element->_pending = true;
}

// Arranges parents before their children, and widths before heights.
void RectTransform::LayOut() {
    if (!_pending) return;
    // Arrange passes down through arranged children, so their widths are all set before the first
    // height is measured.
    for (const Axis axis : BothAxes) Arrange(axis);
    _pending = false;
    for (const Ref<RectTransform>& child : Children()) {
        if (child->GetObject().IsActiveItself()) child->LayOut();
    }
}

void RectTransform::Arrange(Axis axis) {
    AxisLayout& layout = LayoutOf(axis);
    if (layout.arranged) return;
    if (!ArrangingParent()) {
        // Below an arranging parent this is skipped, which keeps the length that PlaceAlong has
        // set. Elsewhere an empty length lets the anchors decide again.
        layout.length = FitsContent(axis) ? std::optional(Measure(axis).preferred) : std::nullopt;
        Resolve();
    }
    layout.arranged = true;
    if (!ArrangesChildren()) return;
    for (const Ref<ElementPart>& part : Parts()) part->ArrangeChildren(axis);
    for (const Ref<RectTransform>& child : Children()) {
        // Inactive children and those that ignore the layout are passed over here. LayOut still
        // reaches the active ones among them.
        if (child->IsInLayout()) child->Arrange(axis);
    }
}
