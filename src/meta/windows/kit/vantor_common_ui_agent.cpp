#include "meta/windows/kit/vantor_common_ui_agent.h"

#include "engine/device/device.h"
#include "engine/object/scenes.h"
#include "meta/windows/kit/ui_temp_msg.h"
#include "meta/windows/kit/ui_window_dialog.h"
#include "view/ui/framework/screens/eui_view_manager.h"

VantorCommonUiAgent::VantorCommonUiAgent(Scope& app) : _views(app.Need<EUIViewManager>()), _focusActions(app) {
    auto& requests = app.Get<CommonUiUtil>();
    requests.ShowMsgAction.Listen(*this, [this](const MessageRequest& request) { ShowMsg(request); });
    requests.ShowDialogAction.Listen(*this, [this](const DialogRequest& request) {
        UIWindowDialog::Show(ParentFor(request.owner), UIWindowDialog::QuestionOf(request));
    });
    requests.ShowNewDialogAction.Listen(*this, [this](const DialogRequest& request) {
        UIWindowDialog::Show(ParentFor(request.owner), UIWindowDialog::QuestionOf(request), UIWindowDialog::LargeKey)
            .SetContentAnchor(Anchor::Center);
    });
    requests.FocusCheckAction.Listen(*this, [this](const auto& action) { _focusActions.Add(action); });
    requests.OpenUrlAction.Listen(*this, [&app](const std::string& url) { app.Need<Device>().OpenLink(url); });
    requests.OpenScene.Listen(*this, [&app](const std::string& name) { app.Need<Scenes>().Load(name); });
}

// Shows no message while the rules for minors are open, because it could cover them.
void VantorCommonUiAgent::ShowMsg(const MessageRequest& request) {
    const Ref<Object> guide = _views.KeptCanvas().Child("RealNameGuideView");
    if (!guide || !guide->IsActive()) UITempMsg::ShowTmpMsg(ParentFor(request.owner), request.msg, request.seconds);
}

Object& VantorCommonUiAgent::ParentFor(const Ref<Object>& owner) const { return owner ? *owner : _views.KeptCanvas(); }
