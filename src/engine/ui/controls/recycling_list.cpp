/*
 * Computes a position for each line of rows or heading in advance, but keeps objects only for
 * about as many as the scroll window can show. SetSections builds `_lines` and sizes the scrolled
 * content. From then on, changes reported by the ScrollRect run Fill, which finds the visible
 * lines, hides what has left the window and lets Show create or rebind the rest. The index stored
 * in a slot tells what its object shows, and -1 forces a new binding.
 */
#include "engine/ui/controls/recycling_list.h"

#include <cmath>

#include "engine/base/scope.h"
#include "engine/template/templates.h"

namespace {

Axis DirectionOfList(const ScrollRect& scroll) { return scroll.vertical ? Axis::Vertical : Axis::Horizontal; }

}  // namespace

void RecyclingList::SetSections(const std::vector<int>& counts, Bind bind, Bind bindHeading) {
    _rows.bind = std::move(bind);
    _headings.bind = std::move(bindHeading);
    _count = 0;
    _lines.clear();
    for (int section = 0; section < std::ssize(counts); ++section) {
        const int end = _count + std::max(counts[size_t(section)], 0);
        if (end > _count && _headings.bind) AddLine(_headingLength, section, section + 1, true);
        // A line never reaches into the next section: 7 rows in 3 columns become [0, 3), [3, 6)
        // and [6, 7).
        for (; _count < end; _count = _lines.back().end) {
            AddLine(_rowLength, _count, std::min(_count + Columns(), end), false);
        }
    }

    ScrollRect& scroll = Scroll();
    scroll.onValueChanged.Listen(*this, [this](Vector2) { Fill(); });
    Vector2 size = scroll.Content().SizeDelta();
    // No spacing follows the last line: 3 rows of 72 with a spacing of 8 need 160 + 72 = 232.
    Along(DirectionOfList(scroll), size) = _lines.empty() ? 0 : _lines.back().start + _lines.back().length;
    scroll.Content().SetSizeDelta(size);
    const Vector2 offset = scroll.Offset(), range = scroll.Range();
    if (offset.x > range.x || offset.y > range.y) scroll.SetOffset(offset);  // SetOffset clamps it to the new range.
    Refresh();
}

void RecyclingList::AddLine(float length, int first, int end, bool isHeading) {
    const float start = _lines.empty() ? 0 : _lines.back().start + _lines.back().length + _spacing;
    _lines.push_back({start, length, first, end, isHeading});
}

void RecyclingList::Refresh() {
    // Show skips a slot that already has the right index, so the indices are cleared to have every
    // visible row bound again.
    for (Slots* slots : {&_rows, &_headings}) {
        for (auto& [element, index] : slots->list) index = -1;
    }
    Scroll().Content().RebuildLayoutNow();
    Fill();
}

Ref<Object> RecyclingList::RowAt(int index) const {
    const auto slot = std::ranges::find(_rows.list, index, [](const auto& one) { return one.second; });
    // Empty slots hold -1, so a search for -1 could find one. The check of the index rules that
    // out.
    return index < 0 || slot == _rows.list.end() || !slot->first ? Ref<Object>() : slot->first->GetObject();
}

void RecyclingList::ScrollToRow(int index) {
    const auto line =
        std::ranges::find_if(_lines, [index](const Line& one) { return !one.isHeading && index < one.end; });
    const float offset = line == _lines.end() ? 0 : line->start;
    // Passes the distance for both axes, since ScrollRect::Put ignores an axis that is switched
    // off.
    Scroll().SetOffset({offset, offset});
    // Does not wait for the ScrollRect's next report, so that RowAt can find the row right after
    // this call.
    Fill();
}

float RecyclingList::StartOfSection(int section) const {
    const auto line =
        std::ranges::find_if(_lines, [section](const Line& one) { return one.isHeading && one.first >= section; });
    return line == _lines.end() ? 0 : line->start;
}

void RecyclingList::Fill() {
    const ScrollRect& scroll = Scroll();
    const Axis axis = DirectionOfList(scroll);
    const float window = std::max(Along(axis, scroll.Viewport().Size()), 0.0f);
    const float from = std::max(Along(axis, scroll.Offset()), 0.0f);
    const auto isAbove = [from](const Line& line) { return line.start + line.length <= from; };
    const auto begins = [until = from + window](const Line& line) { return line.start <= until; };
    // Binary searches, which rely on the lines being sorted by their start.
    const auto first = std::ranges::partition_point(_lines, isAbove),
               end = std::ranges::partition_point(_lines, begins);

    // The visible rows and the visible headings, each as [first, end).
    int seen[2][2] = {{_count, 0}, {_count, 0}};
    for (auto line = first; line < end; ++line) {
        auto& [least, most] = seen[line->isHeading];
        least = std::min(least, line->first);
        most = std::max(most, line->end);
    }
    const auto inWindow = [window, this](float length) {
        // An upper limit for the lines in the window: with a window of 500, a length of 72 and a
        // spacing of 8, int(572 / 80) + 1 = 8. Visible rows have consecutive indices, so with this
        // many slots no two of them share one.
        return int((window + length) / std::max(length + _spacing, 1.0f)) + 1;
    };
    // Must run before Show, which divides by the number of slots that this call provides.
    HideAllBut(_rows, seen[0][0], seen[0][1], std::min(inWindow(_rowLength) * Columns(), _count));
    HideAllBut(_headings, seen[1][0], seen[1][1], _headings.bind ? inWindow(_headingLength) : 0);
    for (auto line = first; line < end; ++line) {
        for (int index = line->first; index < line->end; ++index) {
            line->isHeading ? Show(_headings, _heading, index, *line) : Show(_rows, _row, index, *line);
        }
    }
}

void RecyclingList::HideAllBut(Slots& slots, int first, int end, int mostSeen) {
    if (mostSeen > std::ssize(slots.list)) {
        slots.list.resize(size_t(mostSeen));
        // Marks all slots as empty, because the slot of an index depends on the number of slots.
        for (auto& [element, index] : slots.list) index = -1;
    }
    for (auto& [element, index] : slots.list) {
        // `first` is never negative, so empty slots fail this test too and their objects are
        // switched off.
        if (index >= first && index < end) continue;
        index = -1;
        if (element) element->GetObject().SetActive(false);
    }
}

void RecyclingList::Show(Slots& slots, const std::string& key, int index, const Line& line) {
    // With 10 slots, row 13 takes over the object of row 3.
    auto& [element, shown] = slots.list[size_t(index) % slots.list.size()];
    if (!element)  // Not made yet, or destroyed since.
        element = RectTransform::Of(*GetScope().Need<Templates>().Instantiate(key, Scroll().Content().GetObject()));
    else if (shown == index)
        return;
    shown = index;
    element->GetObject().SetActive(true);
    Place(*element, line, index - line.first, line.isHeading ? 1 : Columns());
    slots.bind(index, element->GetObject());
}

// Uses anchors, so that the row adapts when the list changes its size.
void RecyclingList::Place(RectTransform& row, const Line& line, int column, int columns) const {
    const float along = line.start + line.length / 2;
    const float share = 1 / float(columns), from = float(column) * share;
    // Shares the gaps out evenly: 5 columns with a spacing of 10 are each 8 narrower than a fifth
    // of the width, and the first is shifted by 10 * (0.1 - 0.5) = -4. In a width of 500 they
    // cover 0 to 92, 102 to 194 and so on.
    const float narrower = _spacing * (1 - share), shift = _spacing * (from + share / 2 - 0.5f);
    row.SetPivot({0.5f, 0.5f});
    if (DirectionOfList(Scroll()) == Axis::Vertical) {
        row.SetAnchors({{from, 1}, {from + share, 1}});
        row.SetSizeDelta({-narrower, line.length});
        row.SetAnchoredPosition({shift, -along});
    } else {
        // When the list scrolls sideways, the columns are stacked from the top down, hence the
        // anchors counted from 1.
        row.SetAnchors({{0, 1 - from - share}, {0, 1 - from}});
        row.SetSizeDelta({line.length, -narrower});
        row.SetAnchoredPosition({along, -shift});
    }
}
