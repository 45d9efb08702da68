#include "engine/ui/controls/recycling_list.h"

#include <algorithm>
#include <cmath>

#include "engine/base/scope.h"
#include "engine/template/templates.h"

namespace {

Axis DirectionOfList(const ScrollRect& scroll) { return scroll.vertical ? Axis::Vertical : Axis::Horizontal; }

}  // namespace

void RecyclingList::SetRows(int count, Bind bind) {
    _count = std::max(count, 0);
    _bind = std::move(bind);
    ScrollRect& scroll = Scroll();
    scroll.onValueChanged.Listen(*this, [this](Vector2) { Fill(); });
    Vector2 size = scroll.Content().SizeDelta();
    const int lines = (_count + Columns() - 1) / Columns();
    Along(DirectionOfList(scroll), size) = std::max(float(lines) * Pitch() - _spacing, 0.0f);
    scroll.Content().SetSizeDelta(size);
    const Vector2 offset = scroll.Offset(), range = scroll.Range();
    if (offset.x > range.x || offset.y > range.y) scroll.SetOffset(offset);  // It has become shorter.
    Refresh();
}

void RecyclingList::Refresh() {
    for (Slot& slot : _slots) slot.index = -1;
    Scroll().Content().RebuildLayoutNow();
    Fill();
}

Ref<Object> RecyclingList::RowAt(int index) const {
    const auto slot = std::ranges::find(_slots, index, &Slot::index);
    return index < 0 || slot == _slots.end() || !slot->row ? Ref<Object>() : slot->row->GetObject();
}

void RecyclingList::ScrollToRow(int index) {
    const float offset = float(index / Columns()) * Pitch();
    Scroll().SetOffset({offset, offset});
    Fill();
}

void RecyclingList::Fill() {
    const ScrollRect& scroll = Scroll();
    const Axis axis = DirectionOfList(scroll);
    const int lines = int(std::ceil(std::max(Along(axis, scroll.Viewport().Size()), 0.0f) / Pitch())) + 1;
    const int first = int(std::max(Along(axis, scroll.Offset()), 0.0f) / Pitch()) * Columns();
    const int end = std::min(first + lines * Columns(), _count);
    _slots.resize(std::max(_slots.size(), size_t(std::min(lines * Columns(), _count))));
    for (size_t place = 0; place < _slots.size(); ++place) {
        const int index = first + int(place);
        Slot& slot = _slots[size_t(index) % _slots.size()];
        if (!slot.row)  // Not yet, or its owner has destroyed it.
            slot = {RectTransform::Of(*GetScope().Need<Templates>().Instantiate(_row, scroll.Content().GetObject()))};
        const bool isSeen = index < end, isNew = slot.index != index;
        slot.index = isSeen ? index : -1;
        slot.row->GetObject().SetActive(isSeen);
        if (!isSeen || !isNew) continue;
        Place(*slot.row, index, axis);
        _bind(index, slot.row->GetObject());
    }
}

// By its anchors, so that it follows the breadth by itself.
void RecyclingList::Place(RectTransform& row, int index, Axis axis) const {
    const float along = float(index / Columns()) * Pitch() + _rowLength / 2;
    const float share = 1 / float(Columns()), from = float(index % Columns()) * share;
    const float narrower = _spacing * (1 - share), shift = _spacing * (from + share / 2 - 0.5f);
    row.SetPivot({0.5f, 0.5f});
    if (axis == Axis::Vertical) {
        row.SetAnchors({{from, 1}, {from + share, 1}});
        row.SetSizeDelta({-narrower, _rowLength});
        row.SetAnchoredPosition({shift, -along});
    } else {
        row.SetAnchors({{0, 1 - from - share}, {0, 1 - from}});
        row.SetSizeDelta({_rowLength, -narrower});
        row.SetAnchoredPosition({along, -shift});
    }
}
