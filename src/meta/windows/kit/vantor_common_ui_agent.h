#pragma once

#include "meta/windows/kit/focus_actions.h"
#include "online/platform/kit/common_ui_util.h"

class EUIViewManager;

// Answers the requests of CommonUiUtil with the windows of this kit.
class VantorCommonUiAgent : public Owner {
public:
    explicit VantorCommonUiAgent(Scope& app);

private:
    void ShowMsg(const MessageRequest& request);
    Object& ParentFor(const Ref<Object>& owner) const;

    EUIViewManager& _views;
    FocusActions _focusActions;
};
