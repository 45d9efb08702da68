#pragma once

#include "view/ui/framework/screens/eui_base_view.h"
#include "view/ui/framework/screens/ui_view_base.h"
#include "view/ui/widgets/basic/tip_bubble.h"

// Shows a tip in a match.
class ToolTipsView : public UIViewBase, public TipBubble {
public:
    ToolTipsView() : TipBubble(static_cast<Component&>(*this)) {}

    void OnClickContent();

    RECORD_OF_BASE(ToolTipsView, UIViewBase, Content, Arrow, Text, ContinueText, ClickBack)
    HANDLERS(ToolTipsView, OnClickContent)

private:
    void LateUpdated() override { FollowTarget(); }
};

// Shows a tip on a menu screen, even during a match.
class ExternalToolTipsView : public EUIBaseView, public TipBubble {
public:
    ExternalToolTipsView() : TipBubble(static_cast<Component&>(*this)) {}

    void OnClickContent();

    RECORD_OF_BASE(ExternalToolTipsView, EUIBaseView, Content, Arrow, Text, ContinueText, ClickBack)
    HANDLERS(ExternalToolTipsView, OnClickContent)

private:
    void LateUpdated() override { FollowTarget(); }
};

// Shows a tip for the target in a match, even while the player builds.
Ref<ToolTipsView> ShowToolTipView(Scope& scene, Ref<RectTransform> target, std::string_view message,
                                  bool clickContentAutoClose, std::string_view key = {});

// Shows a tip that explains the target, in a match or in the menu. The next press closes the tip.
void ShowTip(RectTransform& target, std::string_view message);
