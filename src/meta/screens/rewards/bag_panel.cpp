#include "meta/screens/rewards/bag_panel.h"

#include <algorithm>

#include "engine/template/templates.h"
#include "online/backend/game_client_event.h"
#include "online/backend/server_time_manager.h"
#include "online/player/assets/game_payment_manager.h"
#include "online/player/match_player.h"
#include "sim/data/localization.h"
#include "sim/data/lookups/account_rules.h"
#include "view/resources/prefab_manager.h"
#include "view/texts/time_texts.h"
#include "view/ui/widgets/items/bag_item.h"

namespace {

std::vector<TreasureBoxItemData> ThingsOf(Scope& player) {
    std::vector<TreasureBoxItemData> things;
    const auto* assets = player.Find<GamePaymentManager>();
    if (!assets) return things;
    for (const ItemData& item : assets->ItemList()) things.push_back({item});
    things.insert(things.end(), assets->TreasureBoxList().begin(), assets->TreasureBoxList().end());
    return things;
}

// Empty unless the box is being unlocked and still needs time.
std::string TimeUntilOpen(Scope& scope, const TreasureBoxItemData& box) {
    const TreasureBoxConfig* row = scope.Need<Configurator>().Get<TreasureBoxConfig>().At(box.ItemId);
    if (!row || row->need_time < 1 || !box.IsUnlocking()) return "";
    const int64_t left =
        GetUnlockLeftTime(*row, box.OpenTime, PlayerScope(scope).Need<ServerTimeManager>().GetCurrentTimeStamp());
    if (left < 1) return "";
    const auto& texts = scope.Need<Localization>();
    return texts.Translate("{0}后可开启", {Miscs::FromSecondToTimeStringFormatDetailed(texts, int(left))});
}

}  // namespace

void BagPanel::OnAwake() {
    RefreshBagList();
    auto* events = PlayerScope(GetScope()).Find<GameClientEvent>();
    if (!events) return;
    events->OnItemChanged.Listen(*this, [this] { _dirty = true; });
    events->OnTreasureBoxChanged.Listen(*this, [this] { _dirty = true; });
}

void BagPanel::Updated() {
    if (_dirty) RefreshBagList();
}

void BagPanel::RefreshBagList() {
    _dirty = false;
    _items = ThingsOf(PlayerScope(GetScope()));
    const int count = int(_items.size());
    for (int index = BagHolder->ChildCount(); index < count; ++index) {
        const Ref<Object> entry = GetScope().Need<Templates>().Instantiate("bag_item_icon", *BagHolder);
        entry->Add<Button>()->onClick.Listen(*this, [this, index] { OnItemButtonClicked(index); });
    }
    for (int index = 0; index < BagHolder->ChildCount(); ++index) {
        BagHolder->Child(index)->SetActive(index < count);
        if (index >= count) continue;
        BagItem& item = *BagHolder->Child(index)->Get<BagItem>();
        item.SetInfo(_items[size_t(index)], false, true);
        item.ShowOpeningTime();
    }
    details->SetActive(count > 0);
    const bool hasAccount = PlayerScope(GetScope()).Find<GamePaymentManager>();
    if (count < 1) return notice->ShowEmpty(hasAccount ? "bag_empty" : "list_no_account");
    notice->Hide();
    const auto selected = std::ranges::find_if(
        _items, [this](const auto& one) { return one.ItemId == _selected.ItemId && one.Id == _selected.Id; });
    OnItemButtonClicked(selected == _items.end() ? 0 : int(selected - _items.begin()));
}

void BagPanel::OnItemButtonClicked(int index) {
    _selected = _items[size_t(index)];
    for (int place = 0; place < BagHolder->ChildCount(); ++place)
        BagHolder->Child(place)->Get<BagItem>()->SetSelected(place == index);
    const auto& texts = GetScope().Need<Localization>();
    TitleText->SetText(texts.GetItemNameById(_selected.ItemId));
    DescText->SetText(texts.GetItemDescById(_selected.ItemId));
    ItemBigIcon->SetSprite(GetScope().Need<PrefabManager>().GetItemIconByItemId(_selected.ItemId));
    TimeText->Follow([this] { return TimeUntilOpen(GetScope(), _selected); });
}
