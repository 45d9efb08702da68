#include "meta/windows/accounts/login_window.h"

#include "engine/base/scope.h"
#include "online/accounts/screens/account_ui.h"

void LoginWindow::ClickInfoBtn() { GetScope().Need<AccountScreens>().ClickInfoBtn(); }
void LoginWindow::ClickDataBtn() { GetScope().Need<AccountScreens>().ClickDataBtn(); }
