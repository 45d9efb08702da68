// The half of RectTransform that measures and arranges: widths from the top down, then heights.
#include <algorithm>

#include "engine/ui/core/rect_transform.h"

namespace {

constexpr int MostLayoutPasses = 4;  // One is enough unless sizes depend on one another in a circle.

template <typename Question>
bool AnyPartOf(const RectTransform& element, Question question) {
    return std::ranges::any_of(element.Parts(), [&](const Ref<ElementPart>& part) { return question(*part); });
}

}  // namespace

// Clears the cached sizes here and in each parent above that arranges its children, since their
// sizes can depend on this one. The first parent that does not arrange ends the clearing, but
// MarkPending still goes up to the root.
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
    RectTransform* top = this;
    for (RectTransform* above = Parent(); above; above = above->Parent()) {
        if (!above->_layout[0].arranged || !above->_layout[1].arranged) top = above;  // It may yet resize this one.
    }
    for (int pass = 0; pass < MostLayoutPasses && (top->_pending || _pending); ++pass) {
        top->LayOut();
        LayOut();  // The top does not reach what is inactive.
    }
}

bool RectTransform::IsInLayout() const {
    return GetObject().IsActiveItself() && !AnyPartOf(*this, [](ElementPart& part) { return part.IgnoresLayout(); });
}

// A size above 0 on a stretched axis makes the element larger than its share, so it no longer
// counts as filling the line.
bool RectTransform::FillsLine(Axis axis) const {
    return GetAnchors().Stretch(axis) && Along(axis, _size) <= 0 && !FitsContent(axis);
}

// An own size of 80 is used as it stands, without asking the parts, unless one of them fits the
// element to its content. With a size of 0 or less the parts decide. Limit comes last and can
// correct either result.
Extent RectTransform::Measure(Axis axis) {
    if (const std::optional<Extent>& known = LayoutOf(axis).extent) return *known;
    const float own = std::max(Along(axis, _size), 0.0f);
    Extent extent = {own, own, 0};
    if (own == 0 || FitsContent(axis)) {
        for (const Ref<ElementPart>& part : Parts()) extent = Larger(extent, part->Measure(axis));
    }
    for (const Ref<ElementPart>& part : Parts()) part->Limit(axis, extent);
    extent.preferred = std::max(extent.preferred, extent.min);
    LayoutOf(axis).extent = extent;
    return extent;
}

// `start` is the low edge in the parent's coordinates. With a start of 10, a length of 100, a
// pivot of 0.5 and an anchor point at 0, the anchored position is 10 + 50 - 0 = 60.
void RectTransform::PlaceAlong(Axis axis, float start, float length) {
    LayoutOf(axis).length = length;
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

RectTransform* RectTransform::ArrangingParent() const {
    RectTransform* parent = Parent();
    if (!parent || !parent->ArrangesChildren()) return nullptr;
    return AnyPartOf(*this, [](ElementPart& part) { return part.IgnoresLayout(); }) ? nullptr : parent;
}

void RectTransform::Resized(Vector2 before) {
    if (_rect.width != before.x) {
        LayoutOf(Axis::Horizontal).arranged = false;
        // Each arranging parent above measured its height from this one, so those heights are
        // dropped as well.
        for (RectTransform* element = this; element; element = element->ArrangingParent()) {
            element->LayoutOf(Axis::Vertical).extent.reset();  // A text wraps anew.
            element->LayoutOf(Axis::Vertical).arranged = false;
        }
    }
    if (_rect.height != before.y) LayoutOf(Axis::Vertical).arranged = false;
    MarkPending();
}

void RectTransform::MarkPending() {
    for (RectTransform* element = this; element; element = element->Parent()) element->_pending = true;
}

void RectTransform::LayOut() {
    if (!_pending) return;
    for (const Axis axis : BothAxes) Arrange(axis);
    // Cleared before the children are laid out. A child that changes size marks its ancestors
    // again, and RebuildLayoutNow then makes another pass.
    _pending = false;
    for (const Ref<RectTransform>& child : Children()) {
        if (child->GetObject().IsActiveItself()) child->LayOut();
    }
}

void RectTransform::Arrange(Axis axis) {
    AxisLayout& layout = LayoutOf(axis);
    if (layout.arranged) return;
    if (!ArrangingParent()) {
        layout.length = FitsContent(axis) ? std::optional(Measure(axis).preferred) : std::nullopt;
        Resolve();
    }
    // Must follow Resolve, because Resized clears this flag when the size changes.
    layout.arranged = true;
    if (!ArrangesChildren()) return;
    for (const Ref<ElementPart>& part : Parts()) part->ArrangeChildren(axis);
    for (const Ref<RectTransform>& child : Children()) {
        if (child->IsInLayout()) child->Arrange(axis);
    }
}
