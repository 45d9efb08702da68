#pragma once

#include <functional>
#include <optional>
#include <string_view>

#include "engine/ui/text/label.h"
#include "view/ui/framework/screens/ui_view_base.h"
#include "view/ui/widgets/basic/tip_placement.h"

// A few words with an arrow that points at an element, on whichever side of it there is room.
class ToolTipsView : public UIViewBase {
public:
    Ref<RectTransform> Content, Arrow;
    Ref<Label> Text, ContinueText;
    Ref<Object> ClickBack;  // Catches a tap anywhere.
    std::function<void()> OnManuallyClose;

    // It appears a moment later, when the target has found its place. `key` names a spoken line, if there is one.
    void ShowTips(Ref<RectTransform> target, std::string_view message, bool clickContentAutoClose,
                  std::string_view key = {});
    void SetTipsDirection(TipDirection direction) { _direction = direction; }  // After ShowTips.

    void OnClickContent();

    RECORD_OF_BASE(ToolTipsView, UIViewBase, Content, Arrow, Text, ContinueText, ClickBack)
    HANDLERS(ToolTipsView, OnClickContent)

private:
    void LateUpdated() override;
    void Appear();
    void Place();

    Ref<RectTransform> _target;
    TipDirection _direction = TipDirection::Null;
    Tween _placing;
    std::optional<Vector2> _placedOn;  // A screen of this size.
};

// Opens it in a match, also while the player builds.
Ref<ToolTipsView> ShowToolTipView(Scope& scene, Ref<RectTransform> target, std::string_view message,
                                  bool clickContentAutoClose, std::string_view key = {});
