#pragma once

#include <vector>

#include "engine/ui/core/rect_transform.h"

// All that the interface shows, as trees of elements from the back to the front. The app has one.
class Canvases {
public:
    // Of two with one order the later lies in front. Adding it again changes its order.
    void Add(RectTransform& top, int sortingOrder);
    void Remove(const RectTransform& top);

    // The last steps of a frame.
    void LayOut();
    void Paint(Painter& painter) const;

    // The objects whose graphics catch a pointer at a pixel of the screen, the foremost first.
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
