#include "view/panels/bonds/bond_panel.h"

#include <algorithm>
#include <functional>

#include "engine/template/templates.h"
#include "sim/match/match_view.h"
#include "view/panels/bonds/tab_bond_item.h"

void BondPanel::Refresh() {
    const Bonds::CountByTag& counts = GetScope().Need<MatchView>().Read<Bonds>().GetCurrentBondInfo();
    if (counts == _shown) return;
    _shown = counts;

    std::vector<std::pair<std::string, int>> bonds(counts.begin(), counts.end());
    std::ranges::stable_sort(bonds, std::greater(), &std::pair<std::string, int>::second);
    while (_bondItemUIList.size() < bonds.size())
        _bondItemUIList.push_back(
            GetScope().Need<Templates>().Instantiate("bond_tag_item", *Content)->Get<TabBondItem>());
    for (size_t i = 0; i < bonds.size(); ++i) _bondItemUIList[i]->Init(bonds[i].first, bonds[i].second, false);
}
