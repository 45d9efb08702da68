#pragma once

#include <vector>

#include "engine/ui/core/rect_transform.h"

// The element trees of the interface, from back to front. The app has one Canvases.
class Canvases {
public:
    // Higher orders are in front. If two trees have the same order, the one that was added last is in front.
    // To change a tree's order, add it again.
    void Add(RectTransform& top, int sortingOrder);
    void Remove(const RectTransform& top);

    // Lay out and draw all trees, at the end of a frame.
    void LayOut();
    void Paint(Painter& painter) const;

    // The foremost object that is hit at a pixel of the screen.
    Ref<Object> Raycast(Vector2 pixel) const;
    // All objects that are hit, from front to back.
    std::vector<Ref<Object>> RaycastAll(Vector2 pixel) const;

private:
    struct Tree {
        Ref<RectTransform> top;
        int sortingOrder;
    };

    template <typename Visitor>
    void ForEachTop(const char* failure, Visitor visit) const;
    template <typename Found>
    void Cast(Vector2 pixel, Found found) const;

    std::vector<Tree> _trees;
};
