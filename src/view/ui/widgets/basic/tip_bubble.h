#pragma once

#include <functional>
#include <optional>
#include <string_view>

#include "engine/motion/tween.h"
#include "engine/ui/text/label.h"
#include "view/ui/widgets/basic/tip_placement.h"

// A short text with an arrow that points at an element. Base of the tips in matches and in the menu.
class TipBubble {
public:
    Ref<RectTransform> Content, Arrow;
    Ref<Label> Text, ContinueText;
    Ref<Object> ClickBack;  // Catches a tap anywhere.
    std::function<void()> OnManuallyClose;

    // The tip appears a moment later, when the target has found its place. `key` names a spoken line, if there is one.
    void ShowTips(Ref<RectTransform> target, std::string_view message, bool clickContentAutoClose,
                  std::string_view key = {});
    void SetTipsDirection(TipDirection direction) { _direction = direction; }  // Call this after ShowTips.
    bool PointsAt(const RectTransform& target) const { return _target.TryGet() == &target; }

protected:
    explicit TipBubble(Component& screen) : _screen(screen) {}

    void FollowTarget();  // Call this each frame, because the target or the screen may change.

private:
    void Appear();
    void Place();
    bool HasTargetMoved() const;

    Component& _screen;
    Ref<RectTransform> _target;
    TipDirection _direction = TipDirection::Null;
    Tween _placing;
    std::optional<Vector2> _placedOn;  // The screen's size when the tip was placed.
    Rect _placedAt;                    // The target's place at that time.
};
