/*
 * Registers the component types of the screens, and the handlers they declare, in the two
 * registries that the caller passes.
 */
#include "engine/template/register_all.h"
#include "view/ui/framework/screens/alert_views.h"
#include "view/ui/framework/screens/back_key.h"
#include "view/ui/framework/screens/double_tap_guard.h"
#include "view/ui/framework/screens/double_tap_shield.h"
#include "view/ui/framework/screens/hud_stands_back.h"
#include "view/ui/framework/screens/new_confirm_view.h"
#include "view/ui/framework/screens/panel_system.h"
#include "view/ui/framework/screens/player_hands.h"
#include "view/ui/framework/screens/tips_view_big.h"
#include "view/ui/framework/screens/ui_loading.h"
#include "view/ui/framework/screens/ui_mutex_hide_handler.h"
#include "view/ui/framework/screens/ui_pass_click_event.h"
#include "view/ui/framework/screens/ui_view_system.h"
#include "view/ui/framework/screens/unasked_screens.h"
#include "view/view_components.h"

void RegisterScreenComponents(ComponentTypes& components, Handlers& handlers) {
    // A new component needs its header above and its name in this list. ScreenBase is abstract,
    // because FinishClosing is pure virtual, so registering a type must not require that it can be
    // constructed.
    RegisterAll<BarePage, CrossButton, ScreenBase, PanelSystem, PanelBlackCover, UIViewSystem, PlayerHands,
                UIMutexHideHandler, HudStandsBack, UIPassClickEvent, DoubleTapGuard, DoubleTapShield, UILoading,
                PanelBase, UIViewBase, EUIBaseView, EUIBasePanel, CommonAlterView, WarningAlertView, TipsViewBig,
                NewConfirmView>(components, handlers);
}
