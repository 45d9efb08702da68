#pragma once

#include <algorithm>
#include <functional>
#include <string>
#include <vector>

#include "engine/ui/controls/scroll_rect.h"

// Fills its object's ScrollRect with any number of rows, whose objects it reuses.
//
//     "RecyclingList": {"row": "mail_item", "rowLength": 72, "spacing": 8}
//     "RecyclingList": {"row": "card", "rowLength": 180, "columns": 5, "heading": "card_heading", "headingLength": 40}
class RecyclingList : public Component {
public:
    // Writes a row's content into a reused object. Must set everything that differs between rows.
    using Bind = std::function<void(int index, Object& row)>;

    void SetRows(int count, Bind bind) { SetSections({count}, std::move(bind), {}); }

    // `counts` has the number of rows in each section.
    // `bind` gets a row's index in the whole list, `bindHeading` a section's index.
    // There are no headings if `bindHeading` is empty.
    void SetSections(const std::vector<int>& counts, Bind bind, Bind bindHeading);

    void Refresh();  // Binds the visible rows again.
    int Count() const { return _count; }

    Ref<Object> RowAt(int index) const;  // Null while the row is not visible.
    void ScrollToRow(int index);         // Moves the row to the window's start, if the list is long enough.

    // The distance from the list's start to the section's heading, or to the next heading if the section is empty.
    // 0 if there is none.
    float StartOfSection(int section) const;

private:
    // Rows side by side, or one heading.
    struct Line {
        float start, length;
        int first, end;
        bool isHeading;
    };

    // The reused objects of all rows, or of all headings. The row with index i uses list[i % list.size()].
    struct Slots {
        // Each object with the index of the row or heading that it shows, or -1.
        std::vector<std::pair<Ref<RectTransform>, int>> list;
        Bind bind;
    };

    ScrollRect& Scroll() const { return *GetObject().Get<ScrollRect>(); }
    int Columns() const { return std::max(_columns, 1); }
    void AddLine(float length, int first, int end, bool isHeading);
    void Fill();
    void HideAllBut(Slots& slots, int first, int end, int mostSeen);
    void Show(Slots& slots, const std::string& key, int index, const Line& line);
    void Place(RectTransform& row, const Line& line, int column, int columns) const;

    std::string _row;       // The name of a template.
    float _rowLength = 64;  // Along the direction of scrolling.
    float _spacing = 0;
    int _columns = 1;
    std::string _heading;  // The name of a template.
    float _headingLength = 40;

    int _count = 0;
    std::vector<Line> _lines;
    Slots _rows, _headings;

public:
    RECORD(RecyclingList, _row, _rowLength, _spacing, _columns, _heading, _headingLength)
};
