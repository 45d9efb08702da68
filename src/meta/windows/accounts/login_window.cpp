/*
 * Forwards its two buttons to AccountScreens and keeps the corner out of the way of other screens.
 */
#include "meta/windows/accounts/login_window.h"

#include "engine/base/scope.h"
#include "online/accounts/screens/account_ui.h"
#include "view/ui/framework/screens/eui_view_manager.h"

// Hides the corner only if no account window is open here while EUIViewManager has another view or
// panel open.
void LoginWindow::Updated() {
    corner->SetActive(views->ChildCount() > 0 || !GetScope().Need<EUIViewManager>().HasOpenViewOrPanel());
}

void LoginWindow::ClickInfoBtn() { GetScope().Need<AccountScreens>().ClickInfoBtn(); }
void LoginWindow::ClickDataBtn() { GetScope().Need<AccountScreens>().ClickDataBtn(); }
