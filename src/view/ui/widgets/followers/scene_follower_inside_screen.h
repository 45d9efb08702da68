#pragma once

#include <optional>
#include <vector>

#include "engine/ui/core/rect_transform.h"
#include "view/ui/widgets/followers/ui_scene_follower.h"

// The texts, icons and buttons of the HUD, which this object's children must not cover.
class ScreenObstacles : public Component {
public:
    // The HUD's groups are the siblings from `first` up to `end`, without `end`. If `end` is null, up to the last one.
    Ref<RectTransform> first, end;

    static Ref<ScreenObstacles> Of(const Object& sign);  // The obstacles that the sign must avoid, or null.
    const std::vector<Rect>& Places() const;             // Looked up once a frame.
    bool Cover(const Rect& rect) const;

    RECORD(ScreenObstacles, first, end)

private:
    mutable int64_t _frame = -1;
    mutable std::vector<Rect> _places;  // Computed in `_frame`.
};

// A follower that stays at the edge of the screen while its point is out of sight.
class SceneFollowerInsideScreen : public UISceneFollower {
public:
    Vector2 safeArea;  // Pixels left free at the left and right (x), and at the top and bottom (y).

    bool IsAtRim() const { return _isAtRim; }

    RECORD_OF_BASE(SceneFollowerInsideScreen, UISceneFollower, safeArea)

protected:
    void OnUpdate() override;

private:
    void FindCovered(Vector2 spacing);
    std::optional<Vector2> FindFreeRim(const Rect& rim, Vector2 place) const;

    bool _isAtRim = false;
    std::vector<Rect> _covered;  // The places of the HUD, with spacing around them.
};
