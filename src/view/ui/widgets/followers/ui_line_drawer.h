#pragma once

#include <map>
#include <string>
#include <vector>

#include "engine/object/object.h"
#include "engine/record/record.h"

// Draws level, upright and elbowed lines out of stretched images, between points in its element's own units.
class UILineDrawer : public Component {
public:
    std::string lineImage = "line_image";  // The template of a segment.

    // It reaches half its width beyond both ends, so that corners are filled. A slanted one is refused.
    void AddStraightLineById(int id, Vector2 start, Vector2 end, float width);

    // Down from the higher point, across at half the height, and down to the other. Returns its new id.
    int AddLine(Vector2 start, Vector2 end, float width);

    void RemoveLineById(int id);
    void RemoveAllLines();

    RECORD(UILineDrawer, lineImage)

private:
    std::map<int, std::vector<Ref<Object>>> _straightLinesById;
    int _nextId = 0;
};
