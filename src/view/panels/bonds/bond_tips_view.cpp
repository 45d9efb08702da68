#include "view/panels/bonds/bond_tips_view.h"

#include "engine/template/templates.h"
#include "engine/ui/paint/theme.h"
#include "sim/data/rows/buff_rows.h"
#include "sim/match/match_view.h"
#include "sim/units/soldiers/bonds.h"
#include "sim/units/soldiers/soldier_model.h"
#include "view/panels/bonds/tab_bond_item.h"
#include "view/texts/descriptions.h"
#include "view/ui/widgets/items/tab_fight_unit.h"

void BondTipsView::Init(std::string_view key, int count) {
    auto& templates = GetScope().Need<Templates>();
    const auto& match = GetScope().Need<MatchView>();
    const auto& army = match.Read<SoldierModel>();
    BondTagText->SetText(Descriptions(GetScope()).GetBondTagNameWithIcon(key));

    const auto addUnit = [&] {
        return templates.Instantiate("bond_battle_unit_item", *SoldierContent)->Get<TabFightUnit>();
    };
    for (const SoldierGroupDao* group : army.GetPlayerSoldierGroupList()) {
        if (army.UnitOf(*group).HaveBondTag(std::string(key))) addUnit()->InitSoldier(group->Key(), group->level);
    }
    for (const DefenceTowerDao* tower : army.GetPlayerDefenceTowerDaoList()) {
        if (army.UnitOf(*tower).HaveBondTag(std::string(key))) addUnit()->InitTower(tower->key, tower->level);
    }
    for (const BondTagBuffConfig* tier : match.Read<Bonds>().GetBondConfigListByKey(key))
        templates.Instantiate("bond_tips_item", *Content)->Get<BondTipsItem>()->Init(*tier, count);
}

void BondTipsItem::Init(const BondTagBuffConfig& tier, int currentCount) {
    const std::string& color = currentCount < tier.count ? InactiveColor : ActiveColor;
    CountText->SetText(std::to_string(tier.count));
    CountText->SetThemeColor(color);
    DescriptionText->SetText(DescribeBondTier(GetScope(), tier));
    DescriptionText->SetThemeColor(color);
}
