#include "meta/screens/levels/game_mode_selection_panel.h"

#include <algorithm>

#include "engine/template/templates.h"
#include "view/ui/widgets/basic/level_lock.h"

void GameModeSelectionPanel::OnAwake() {
    const auto first = std::ranges::find(TopTabList, true, &TabButtonInfo::DefaultSelection);
    if (first != TopTabList.end()) _selected = int(first - TopTabList.begin());
    for (int index = 0; index < std::ssize(TopTabList); ++index) {
        const TabButtonInfo& tab = TopTabList[size_t(index)];
        GetScope().Need<Templates>().Expect(tab.PrefabKey);
        tab.TriggerBtn->onClick.Listen(*this, [this, index] { OnClickTab(index); });
    }
    RefreshContent();
}

void GameModeSelectionPanel::OnClickTab(int index) {
    const Ref<LevelLock> lock = TopTabList[size_t(index)].TriggerBtn->GetObject().Get<LevelLock>();
    if (index == _selected || (lock && lock->Refuses())) return;
    _selected = index;
    RefreshContent();
}

void GameModeSelectionPanel::RefreshContent() {
    ContentHolder->DestroyChildren();
    GetScope().Need<Templates>().Instantiate(TopTabList.at(size_t(_selected)).PrefabKey, *ContentHolder);
    ShowTabs();
}

void GameModeSelectionPanel::ShowTabs() const {
    for (int index = 0; index < std::ssize(TopTabList); ++index) {
        Button& tab = *TopTabList[size_t(index)].TriggerBtn;
        tab.chosen = index == _selected;
        tab.interactable = !tab.chosen;
        tab.GetObject().Child("chosen")->SetActive(tab.chosen);
    }
}
