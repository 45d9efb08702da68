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
class RecyclingList : public Component {
public:
    // Must set all that differs between rows, for the object has shown another before.
    using Bind = std::function<void(int index, Object& row)>;

    void SetRows(int count, Bind bind);
    void Refresh();  // Binds those that are seen again.
    int Count() const { return _count; }

    Ref<Object> RowAt(int index) const;  // Absent while it is out of sight.
    void ScrollToRow(int index);         // To the window's beginning, as far as the list goes.

private:
    struct Slot {
        Ref<RectTransform> row;
        int index = -1;
    };

    ScrollRect& Scroll() const { return *GetObject().Get<ScrollRect>(); }
    int Columns() const { return std::max(_columns, 1); }
    float Pitch() const { return std::max(_rowLength + _spacing, 1.0f); }
    void Fill();
    void Place(RectTransform& row, int index, Axis axis) const;

    std::string _row;       // A template.
    float _rowLength = 64;  // In the direction in which it scrolls.
    float _spacing = 0;
    int _columns = 1;  // They share the breadth.

    int _count = 0;
    Bind _bind;
    std::vector<Slot> _slots;  // Row i is shown by slot i modulo their number.

public:
    RECORD(RecyclingList, _row, _rowLength, _spacing, _columns)
};
