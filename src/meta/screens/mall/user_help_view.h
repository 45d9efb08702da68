#pragma once

#include "engine/task/task.h"
#include "view/ui/framework/screens/eui_base_view.h"

class UIUserHelpView : public EUIBaseView {
public:
    Ref<Object> QqGroupBtn, HelpBtn;

    void OnQQGroupBtnClicked();
    void OnHelpBtnClicked() { OpenFeedback(); }
    void OnRatioHelpBtnClicked();

    RECORD_OF_BASE(UIUserHelpView, EUIBaseView, QqGroupBtn, HelpBtn)
    HANDLERS(UIUserHelpView, OnQQGroupBtnClicked, OnHelpBtnClicked, OnRatioHelpBtnClicked)

private:
    void OnAwake() override;
    Task<> OpenFeedback();
};
