#include "meta/screens/levels/game_mode_selection_panel.h"

#include <algorithm>

#include "engine/template/templates.h"
#include "online/player/assets/account_level.h"
#include "online/player/match_player.h"
#include "sim/data/tables/configurator.h"
#include "view/ui/widgets/hints/hint_view.h"

void GameModeSelectionPanel::OnAwake() {
    const auto first = std::ranges::find(TopTabList, true, &TabButtonInfo::DefaultSelection);
    if (first != TopTabList.end()) _selected = int(first - TopTabList.begin());
    for (int index = 0; index < std::ssize(TopTabList); ++index) {
        const TabButtonInfo& tab = TopTabList[size_t(index)];
        tab.TriggerBtn->GetObject().SetActive(GetScope().Need<Templates>().IndexOf(tab.PrefabKey) >= 0);
        tab.TriggerBtn->onClick.Listen(*this, [this, index] { OnClickTab(index); });
    }
    RefreshContent();
}

void GameModeSelectionPanel::OnClickTab(int index) {
    if (IsLocked(index)) {
        const int level = GetScope().Need<Configurator>().GetParameters().COO_ROOM_UNLOCK_LEVEL;
        return HintView::ShowHint(GetScope(), "历练之路等级达到{0}级后即可解锁该玩法", {std::to_string(level + 1)});
    }
    if (index == _selected) return;
    _selected = index;
    RefreshContent();
}

void GameModeSelectionPanel::RefreshContent() {
    ContentHolder->DestroyChildren();
    GetScope().Need<Templates>().Instantiate(TopTabList.at(size_t(_selected)).PrefabKey, *ContentHolder);
    ShowTabs();
}

// An account's level is known once it has been fetched.
bool GameModeSelectionPanel::IsLocked(int index) const {
    const auto* account = PlayerScope(GetScope()).Find<AccountLevel>();
    const int level = account && account->LevelInfo() ? account->LevelInfo()->Level : 0;
    return index > 0 && level < GetScope().Need<Configurator>().GetParameters().COO_ROOM_UNLOCK_LEVEL;
}

void GameModeSelectionPanel::ShowTabs() const {
    for (int index = 0; index < std::ssize(TopTabList); ++index) {
        Button& tab = *TopTabList[size_t(index)].TriggerBtn;
        tab.chosen = index == _selected;
        tab.interactable = !tab.chosen;
        tab.GetObject().Child("chosen")->SetActive(tab.chosen);
        tab.GetObject().Child("lock")->SetActive(IsLocked(index));
    }
}
