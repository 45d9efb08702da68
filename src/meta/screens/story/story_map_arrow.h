#pragma once

#include "engine/ui/core/image.h"
#include "meta/screens/story/story_map_node.h"

// A line between two maps on the story's chart. It is dashed while the second map is locked.
class StoryMapArrow : public Component {
public:
    Ref<Image> ImageLine, ImageDashed;

    void Draw(StoryMapNode& from, StoryMapNode& to);
    void DrawLine();  // Call it again when the nodes have moved.
    void InitColor();

    RECORD(StoryMapArrow, ImageLine, ImageDashed)

private:
    Ref<StoryMapNode> _from, _to;
};
