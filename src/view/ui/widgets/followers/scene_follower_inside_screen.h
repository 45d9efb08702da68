#pragma once

#include <optional>
#include <vector>

#include "engine/ui/core/rect_transform.h"
#include "view/ui/widgets/followers/ui_scene_follower.h"

// The words, pictures and buttons of the HUD, which the signs below this object keep clear of.
class ScreenObstacles : public Component {
public:
    Ref<RectTransform> first, end;  // The HUD's groups are those from `first` up to `end`, or to the last one.

    static Ref<ScreenObstacles> Of(const Object& sign);  // Null where it may hang anywhere.
    const std::vector<Rect>& Places() const;             // Looked up once a frame.
    bool Cover(const Rect& rect) const;

    RECORD(ScreenObstacles, first, end)

private:
    mutable int64_t _frame = -1;
    mutable std::vector<Rect> _places;  // In that frame. Keeps its room.
};

// A follower that waits at the rim of the screen, in the direction of its point, while that is out of sight.
class SceneFollowerInsideScreen : public UISceneFollower {
public:
    Vector2 safeArea;  // Pixels that it leaves free at the left and right, and at the bottom and top.

    bool IsAtRim() const { return _isAtRim; }

    RECORD_OF_BASE(SceneFollowerInsideScreen, UISceneFollower, safeArea)

protected:
    void OnUpdate() override;

private:
    void FindCovered(Vector2 spacing);
    std::optional<Vector2> FindFreeRim(const Rect& rim, Vector2 place) const;

    bool _isAtRim = false;
    std::vector<Rect> _covered;  // By the HUD, with the spacing around it. Keeps its room.
};
