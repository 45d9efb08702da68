#pragma once

#include "engine/task/task.h"
#include "view/ui/framework/screens/eui_base_view.h"

// Ways to find help: the players' chat group, the feedback page, and the contents of boxes. The first two are hidden if
// the project's settings do not name them.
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
