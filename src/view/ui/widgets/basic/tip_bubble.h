#pragma once

#include <functional>
#include <optional>
#include <string_view>

#include "engine/motion/tween.h"
#include "engine/ui/text/label.h"
#include "view/ui/widgets/basic/tip_placement.h"

// A few words with an arrow that points at an element, on whichever side of it there is room. A match and the menu each
// have a screen that is one.
class TipBubble {
public:
    Ref<RectTransform> Content, Arrow;
    Ref<Label> Text, ContinueText;
    Ref<Object> ClickBack;  // Catches a tap anywhere.
    std::function<void()> OnManuallyClose;

    // It appears a moment later, when the target has found its place. `key` names a spoken line, if there is one.
    void ShowTips(Ref<RectTransform> target, std::string_view message, bool clickContentAutoClose,
                  std::string_view key = {});
    void SetTipsDirection(TipDirection direction) { _direction = direction; }  // After ShowTips.
    bool PointsAt(const RectTransform& target) const { return _target.TryGet() == &target; }

protected:
    explicit TipBubble(Component& screen) : _screen(screen) {}

    void FollowTarget();  // Each frame: it may still grow, or the screen be resized.

private:
    void Appear();
    void Place();
    bool HasTargetMoved() const;

    Component& _screen;
    Ref<RectTransform> _target;
    TipDirection _direction = TipDirection::Null;
    Tween _placing;
    std::optional<Vector2> _placedOn;  // A screen of this size.
    Rect _placedAt;                    // The target.
};
