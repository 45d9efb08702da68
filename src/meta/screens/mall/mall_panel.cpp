#include "meta/screens/mall/mall_panel.h"

#include "engine/template/templates.h"
#include "meta/screens/mall/recharge_item.h"
#include "online/backend/server_utils.h"
#include "online/platform/kit/log/analytics.h"
#include "online/player/mall/iap_manager.h"
#include "online/player/mall/store.h"
#include "online/player/match_player.h"
#include "view/ui/widgets/menu_news.h"

void MallPanel::OnAwake() {
    for (const Ref<Object>& tab : tabs->Children()) _dockerGroup.RegisterHandle(*tab->Get<Button>());
    _dockerGroup.OnDockerIndexChanged.Listen(*this, [this](int) { UpdateItemList(); });
    _store = PlayerScope(GetScope()).Find<Store>();
    if (_store) _store->OnFetched.Listen(*this, [this] { UpdateItemList(); });
    SetSelectIndex(MenuBus(GetScope()).Ask<PANEL_MESSAGE>().tab);
    if (auto* analytics = GetScope().Find<Analytics>()) analytics->Track("open_store");
}

void MallPanel::Updated() {
    if (_store && !_store->IsOfToday() && !notice->GetObject().IsActive()) Fetch();
}

Task<> MallPanel::Fetch() {
    const Ref<MallPanel> self = *this;
    notice->ShowWaiting();
    UpdateItemList();
    co_await _store->FetchDataFromServer(Hints::Hidden);
    if (self && !_store->IsOfToday()) notice->ShowFailure([this] { Fetch(); });
}

void MallPanel::UpdateItemList() {
    dailyStoreHolder->DestroyChildren();
    regularHolder->DestroyChildren();
    _mallItems.clear();
    for (const Ref<Object>& ofOneTab : {dailyStore, freeNote}) ofOneTab->SetActive(false);
    if (!_store) return notice->ShowEmpty("list_no_account");
    if (!_store->IsOfToday()) return;
    notice->Hide();
    _dockerGroup.GetCurrentSelectIndex() == 0 ? UpdateMallItemList() : UpdateRechargeItemList();
}

void MallPanel::UpdateMallItemList() {
    const auto add = [this](Object& holder, const auto& ware) {
        _mallItems.push_back(GetScope().Need<Templates>().Instantiate("mall_item", holder)->Get<MallItem>());
        _mallItems.back()->SetContent(ware);
    };
    for (const CommodityConfig& commodity : _store->GetCommodityList()) add(*regularHolder, commodity);
    for (const UserDailyStoreItem& offer : _store->GetDailyStoreList()) add(*dailyStoreHolder, offer);
    dailyStore->SetActive(true);
}

// Lists only packs of diamonds, because the passes have pages of their own.
void MallPanel::UpdateRechargeItemList() {
    for (const IapConfig& item : PlayerScope(GetScope()).Need<IapManager>().GetIapList()) {
        if (item.diamond_value < 1) continue;
        const Ref<Object> pack = GetScope().Need<Templates>().Instantiate("recharge_item", *regularHolder);
        pack->Get<RechargeItem>()->SetContent(item);
    }
    freeNote->SetActive(true);
}
