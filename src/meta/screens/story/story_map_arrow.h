#pragma once

#include "engine/ui/core/image.h"
#include "meta/screens/story/story_map_node.h"

// The way from a map of the story to one that it opens: dashed until the player may go there.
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
