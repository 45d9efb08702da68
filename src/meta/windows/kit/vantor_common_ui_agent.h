#pragma once

#include "meta/windows/kit/focus_actions.h"
#include "online/platform/kit/common_ui_util.h"

class EUIViewManager;

// Shows the messages and dialogs that are requested through CommonUiUtil.
class VantorCommonUiAgent : public Owner {
public:
    explicit VantorCommonUiAgent(Scope& app);

private:
    void ShowMsg(const MessageRequest& request);
    Object& ParentFor(const Ref<Object>& owner) const;

    EUIViewManager& _views;
    FocusActions _focusActions;
};
