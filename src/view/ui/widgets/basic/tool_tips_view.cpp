/*
 * Opens, closes and answers tips in two kinds of view, one for matches and one for menu screens.
 * ShowTip acts as a toggle: it first closes a tip that already points at the target, and otherwise
 * picks the view by the target's ancestors. Explain then ties the tip's life to presses and to the
 * screens around the target.
 */
#include "view/ui/widgets/basic/tool_tips_view.h"

#include "engine/object/scenes.h"
#include "view/ui/framework/screens/eui_view_manager.h"
#include "view/ui/framework/screens/ui_pass_click_event.h"
#include "view/ui/framework/screens/ui_view_system.h"

template <typename View>
static void Answer(View& view) {
    // The callback may destroy the view, so the reference is checked again before Close. The
    // callback is copied because it may also replace OnManuallyClose while it runs.
    const Ref<View> self = view;
    if (const auto told = view.OnManuallyClose) told();
    if (self) self->Close();
}

void ToolTipsView::OnClickContent() { Answer(*this); }
void ExternalToolTipsView::OnClickContent() { Answer(*this); }

Ref<ToolTipsView> ShowToolTipView(Scope& scene, Ref<RectTransform> target, std::string_view message,
                                  bool clickContentAutoClose, std::string_view key) {
    auto& views = scene.Need<UIViewSystem>();
    // Runs before the tip is opened, so that the tip itself is not among the views it hides.
    views.HideAllMutexUIView();
    const auto view = views.ShowUIView<ToolTipsView>("tool_tips_view", true);
    if (view) view->ShowTips(target, message, clickContentAutoClose, key);
    return view;
}

template <typename View>
static void Explain(const Ref<View>& view, RectTransform& target, std::string_view message) {
    view->ShowTips(target, message, false);
    CloseAtPressBeside(*view, target.GetObject());
    // Starts at the target itself and goes up to the root, so closing any screen that holds the
    // target also closes the tip.
    for (Ref<Object> above = target.GetObject(); above; above = above->Parent()) {
        if (const auto screen = above->Get<ScreenBase>()) screen->closing.Listen(*view, [view] { view->Close(); });
    }
}

template <typename View>
static bool CloseTipOf(const RectTransform& target) {
    const Ref<View> open = target.GetScope().Need<Scenes>().Find<View>();
    // A tip for another target is left alone here, and the caller goes on to show its own.
    if (!open || open->IsClosed() || !open->PointsAt(target)) return false;
    open->Close();
    return true;
}

// Even in a match, a target on a menu screen gets the menu's tip. The match's tip would be behind that screen.
void ShowTip(RectTransform& target, std::string_view message) {
    if (CloseTipOf<ToolTipsView>(target) || CloseTipOf<ExternalToolTipsView>(target)) return;
    Scope& scope = target.GetScope();
    // Ends as null if the target is on no menu screen. Only then, and if there is a UIViewSystem,
    // is the match's view used.
    Ref<Object> above = target.GetObject();
    while (above && !above->Get<EUIBaseView>()) above = above->Parent();
    if (!above && scope.Find<UIViewSystem>()) {
        Explain(scope.Need<UIViewSystem>().ShowUIView<ToolTipsView>("tool_tips_view", true), target, message);
    } else {
        Explain(scope.Need<EUIViewManager>().ShowUIView<ExternalToolTipsView>("tool_tips_view_external"), target,
                message);
    }
}
