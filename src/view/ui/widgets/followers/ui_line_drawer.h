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

    // Adds a horizontal or vertical line. Extends both ends by half the width, to fill the corners.
    void AddStraightLineById(int id, Vector2 start, Vector2 end, float width);

    // Draws a line of three parts: down, across at half the height, and down. Returns its id.
    int AddLine(Vector2 start, Vector2 end, float width);

    void RemoveLineById(int id);
    void RemoveAllLines();

    RECORD(UILineDrawer, lineImage)

private:
    std::map<int, std::vector<Ref<Object>>> _straightLinesById;
    int _nextId = 0;
};
