#pragma once

#include <map>
#include <string>
#include <vector>

#include "engine/object/object.h"
#include "engine/record/record.h"

// Draws horizontal, vertical and bent lines from stretched images, in its element's own units.
class UILineDrawer : public Component {
public:
    std::string lineImage = "line_image";  // The template of a segment.

    // The line is half its width longer at both ends, so that corners are filled. Slanted lines are refused.
    void AddStraightLineById(int id, Vector2 start, Vector2 end, float width);

    // The line goes down from the higher point, across at half the height, and down to the other. Returns its id.
    int AddLine(Vector2 start, Vector2 end, float width);

    void RemoveLineById(int id);
    void RemoveAllLines();

    RECORD(UILineDrawer, lineImage)

private:
    std::map<int, std::vector<Ref<Object>>> _straightLinesById;
    int _nextId = 0;
};
