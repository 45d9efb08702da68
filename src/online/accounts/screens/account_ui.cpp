#include "online/accounts/screens/account_ui.h"

#include "online/platform/kit/log/log_helper.h"

Accounts::CommonUiUtil::CommonUiUtil(Scope& app) : ::CommonUiUtil(app.Get<ServicesLog>()) {}

CloudSaveUiUtil::CloudSaveUiUtil(Scope& app) : _log(app.Get<ServicesLog>()) {}
