/*
 * Shows a toast for one kind of failed purchase, an order already claimed; after a success or
 * another failure it does nothing.
 */
#include "online/payments/purchase_result.h"

#include "online/accounts/screens/account_ui.h"
#include "online/accounts/session/account_texts.h"

void PaymentService::ShowUINotification(Scope& app, const PurchaseResult& result) {
    if (result.IsOk() || result.Error().Error != PurchaseErrorKind::OrderAlreadyClaimed) return;
    const auto& texts = app.Get<Accounts::Localization>();
    app.Get<Accounts::CommonUiUtil>().Toast(texts.GetErrorCodeLocalization(LegacyErrCode::Owned));
}
