#include "view/ui/widgets/basic/tool_tips_view.h"

#include "view/ui/framework/screens/eui_view_manager.h"
#include "view/ui/framework/screens/ui_view_system.h"

template <typename View>
static void Answer(View& view) {
    const Ref<View> self = view;
    if (const auto told = view.OnManuallyClose) told();
    if (self) self->Close();
}

void ToolTipsView::OnClickContent() { Answer(*this); }
void ExternalToolTipsView::OnClickContent() { Answer(*this); }

Ref<ToolTipsView> ShowToolTipView(Scope& scene, Ref<RectTransform> target, std::string_view message,
                                  bool clickContentAutoClose, std::string_view key) {
    const auto view = scene.Need<UIViewSystem>().ShowUIView<ToolTipsView>("tool_tips_view", true);
    if (view) view->ShowTips(target, message, clickContentAutoClose, key);
    return view;
}

// The menu's screens lie in front of a match's, where they stand in one.
void ShowTip(RectTransform& target, std::string_view message) {
    Scope& scope = target.GetScope();
    Ref<Object> above = target.GetObject();
    while (above && !above->Get<EUIBaseView>()) above = above->Parent();
    if (!above && scope.Find<UIViewSystem>()) {
        ShowToolTipView(scope, target, message, true);
    } else {
        const auto view = scope.Need<EUIViewManager>().Show<ExternalToolTipsView>("tool_tips_view_external");
        view->ShowTips(target, message, true);
    }
}
