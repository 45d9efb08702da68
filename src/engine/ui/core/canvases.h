#pragma once

#include <vector>

#include "engine/ui/core/rect_transform.h"

// The element trees of the interface, from back to front. The app has one Canvases.
class Canvases {
public:
    // Of two trees with the same order, the later one is in front. Adding a tree again changes its order.
    void Add(RectTransform& top, int sortingOrder);
    void Remove(const RectTransform& top);

    // Lay out and draw all trees, at the end of a frame.
    void LayOut();
    void Paint(Painter& painter) const;

    // The object that is hit at a pixel of the screen: the foremost one, or all from front to back.
    Ref<Object> Raycast(Vector2 pixel) const;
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
