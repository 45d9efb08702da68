#include "view/ui/framework/screens/screen_components.h"

#include "engine/template/component_types.h"
#include "view/ui/framework/screens/alert_views.h"
#include "view/ui/framework/screens/double_tap_guard.h"
#include "view/ui/framework/screens/new_confirm_view.h"
#include "view/ui/framework/screens/panel_system.h"
#include "view/ui/framework/screens/tips_view_big.h"
#include "view/ui/framework/screens/ui_loading.h"
#include "view/ui/framework/screens/ui_mutex_hide_handler.h"
#include "view/ui/framework/screens/ui_pass_click_event.h"
#include "view/ui/framework/screens/ui_view_system.h"

void RegisterScreenComponents(ComponentTypes& components, Handlers& handlers) {
    components.Register<PanelSystem>("PanelSystem");
    components.Register<PanelBlackCover>("PanelBlackCover");
    components.Register<UIViewSystem>("UIViewSystem");
    components.Register<UIMutexHideHandler>("UIMutexHideHandler");
    components.Register<UIPassClickEvent>("UIPassClickEvent");
    components.Register<DoubleTapGuard>("DoubleTapGuard");
    components.Register<UILoading>("UILoading");

    components.Register<PanelBase>("PanelBase");
    components.Register<UIViewBase>("UIViewBase");
    components.Register<EUIBaseView>("EUIBaseView");
    components.Register<EUIBasePanel>("EUIBasePanel");
    handlers.Register("Close", &ScreenBase::Close);

    components.Register<CommonAlterView>("CommonAlterView");
    components.Register<WarningAlertView>("WarningAlertView");
    components.Register<TipsViewBig>("TipsViewBig");
    components.Register<NewConfirmView>("NewConfirmView");
    handlers.Register("OnClickConfirm", &NewConfirmView::OnClickConfirm);
    handlers.Register("OnClickCancel", &NewConfirmView::OnClickCancel);
    handlers.Register("OnClickGameOverHide", &NewConfirmView::OnClickGameOverHide);
}
