#include "view/panels/bonds/tab_bond_item.h"

#include <algorithm>

#include "engine/text/rich_text.h"
#include "engine/ui/controls/button.h"
#include "engine/ui/paint/theme.h"
#include "sim/data/lookups/match_tables.h"
#include "sim/match/match_view.h"
#include "sim/units/soldiers/bonds.h"
#include "view/panels/bonds/bond_tips_view.h"
#include "view/resources/prefab_manager.h"
#include "view/texts/buff_descriptions.h"
#include "view/ui/framework/screens/ui_view_system.h"

void TabBondItem::Created() {
    GetObject().Get<Button>()->onClick.Listen(*this, [this] {
        GetScope().Need<UIViewSystem>().ShowUIView<BondTipsView>("bond_tips_view", true)->Init(_key, _count);
    });
}

void TabBondItem::Init(std::string_view key, int count, bool changed) {
    _key = key;
    _count = count;
    const auto& theme = GetScope().Need<Theme>();
    const auto& bonds = GetScope().Need<MatchView>().Read<Bonds>();
    const std::vector<const BondTagBuffConfig*> tiers = bonds.GetBondConfigListByKey(key);
    const BondTagBuffConfig* reached = bonds.TierAt(key, count);

    std::string counts;
    for (const BondTagBuffConfig* tier : tiers) {
        if (!counts.empty()) counts += '/';
        counts += Miscs::SetColor(tier->count, theme.ColorOf(tier == reached ? ActiveColor : InactiveColor));
    }
    TextBondCount->SetText(counts);

    const auto place = std::ranges::find(tiers, reached);
    const float progress = reached ? float(place - tiers.begin() + 1) / float(tiers.size()) : 0;
    Icon->SetSprite(GetScope().Need<PrefabManager>().GetBondIconSprite(key));
    Icon->SetColor(Lerp(theme.ColorOf(InactiveColor), Color{}, progress));
    TextName->SetKey("bond_tag_" + _key);
    TextName->SetThemeColor(reached ? ActiveColor : InactiveColor);
    TextCount->SetText(changed ? std::to_string(count - 1) + Miscs::ToSpriteName("positive_to") + std::to_string(count)
                               : std::to_string(count));
}

void BondDescription::Init(std::string_view key, int count, bool added) {
    BondItem->Init(key, count, added);
    const auto& bonds = GetScope().Need<MatchView>().Read<Bonds>();
    const BondTagBuffConfig* reached = bonds.TierAt(key, count);
    const std::vector<const BondTagBuffConfig*> tiers = bonds.GetBondConfigListByKey(key);
    if (tiers.empty()) return;
    Description->SetText(DescribeBondTier(GetScope(), reached ? *reached : *tiers.front()));
    Description->SetThemeColor(reached ? ActiveColor : InactiveColor);
}

std::string DescribeBondTier(Scope& scene, const BondTagBuffConfig& tier) {
    const BuffDescriptions descriptions(scene, scene.Need<MatchView>().Read<MatchTables>().Of(LocalPlayer));
    std::string lines;
    for (const int buff : tier.buffs) {
        if (!lines.empty()) lines += '\n';
        lines += descriptions.GetGameBuffDescriptionById(buff);
    }
    return lines;
}
