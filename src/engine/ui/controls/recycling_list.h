#pragma once

#include <algorithm>
#include <functional>
#include <string>
#include <vector>

#include "engine/ui/controls/scroll_rect.h"

// Fills the ScrollRect of its object with any number of rows of one size. Only those that are seen exist: one that
// leaves the window is filled anew and comes in at the other end.
//
//     "RecyclingList": {"row": "mail_item", "rowLength": 72, "spacing": 8}
//     "RecyclingList": {"row": "card", "rowLength": 180, "columns": 5, "heading": "card_heading", "headingLength": 40}
class RecyclingList : public Component {
public:
    // Must set all that differs between rows, for the object has shown another before.
    using Bind = std::function<void(int index, Object& row)>;

    void SetRows(int count, Bind bind) { SetSections({count}, std::move(bind), {}); }

    // So many rows in each section, under a heading of its own; a section without rows has none. The rows are numbered
    // through all of them, the headings by section.
    void SetSections(const std::vector<int>& counts, Bind bind, Bind bindHeading);

    void Refresh();  // Binds those that are seen again.
    int Count() const { return _count; }

    Ref<Object> RowAt(int index) const;  // Null while it is out of sight.
    void ScrollToRow(int index);         // To the window's beginning, as far as the list goes.

    // How far a section's heading lies from the list's beginning. A section without rows has none: then the next one's.
    float StartOfSection(int section) const;

private:
    // Rows side by side, or one heading.
    struct Line {
        float start, length;
        int first, end;
        bool isHeading;
    };

    // Objects of one template. Number i is shown by the slot i modulo how many there are.
    struct Slots {
        std::vector<std::pair<Ref<RectTransform>, int>> list;  // With the number that each shows, or -1.
        Bind bind;
    };

    ScrollRect& Scroll() const { return *GetObject().Get<ScrollRect>(); }
    int Columns() const { return std::max(_columns, 1); }
    void AddLine(float length, int first, int end, bool isHeading);
    void Fill();
    void HideAllBut(Slots& slots, int first, int end, int mostSeen);
    void Show(Slots& slots, const std::string& key, int index, const Line& line);
    void Place(RectTransform& row, const Line& line, int column, int columns) const;

    std::string _row;       // A template.
    float _rowLength = 64;  // In the direction in which it scrolls.
    float _spacing = 0;
    int _columns = 1;      // They share the breadth.
    std::string _heading;  // A template.
    float _headingLength = 40;

    int _count = 0;
    std::vector<Line> _lines;
    Slots _rows, _headings;

public:
    RECORD(RecyclingList, _row, _rowLength, _spacing, _columns, _heading, _headingLength)
};
