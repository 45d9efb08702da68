/*
 * Shows one page of SwitchList at a time, the one whose place equals the index that the docker
 * group reports. Pages for remote rooms are removed before the buttons are registered, because
 * ShowPage compares that index with places in the shortened list.
 */
#include "view/ui/widgets/tabs/ui_switcher.h"

#include "sim/core/match_setup.h"
#include "sim/match/match_view.h"

void UISwitcher::Started() {
    const MatchView* match = GetScope().Find<MatchView>();
    if (!match || !match->Read<MatchSetup>().IsPlayedInRoom()) RemoveRoomPages();
    for (const UISwitchNode& node : SwitchList) _dockerGroup.RegisterHandle(*node.TriggerButton);
    // Listens before the first selection, so that a change reported by it already reaches
    // ShowPage.
    _dockerGroup.OnDockerIndexChanged.Listen(*this, [this](int index) { ShowPage(index); });
    _dockerGroup.SetCurrentSelectIndex(0, true);
}

void UISwitcher::RemoveRoomPages() {
    for (const UISwitchNode& node : SwitchList) {
        if (!node.OnlyShowInRemoteRoom) continue;
        node.TriggerButton->GetObject().Destroy();
        if (node.Transform) node.Transform->Destroy();
    }
    // Erases only after the loop above, which still walks the same vector.
    std::erase_if(SwitchList, [](const UISwitchNode& node) { return node.OnlyShowInRemoteRoom; });
    if (SwitchList.size() == 1) SwitchList[0].TriggerButton->GetObject().SetActive(false);  // Nothing to switch.
}

void UISwitcher::ShowPage(int index) const {
    for (int place = 0; place < std::ssize(SwitchList); ++place) {
        const UISwitchNode& node = SwitchList[place];
        if (!node.Transform) continue;
        if (node.HideByDisable) {
            node.Transform->SetActive(place == index);
        } else {
            node.Transform->SetLocalScale(place == index ? Vector3{1, 1, 1} : Vector3{});
        }
    }
}
