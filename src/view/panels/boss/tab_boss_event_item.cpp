#include "view/panels/boss/tab_boss_event_item.h"

#include <fmt/format.h>

#include <algorithm>

#include "sim/data/localization.h"
#include "sim/data/rows/enemy_rows.h"
#include "sim/data/text_colors.h"
#include "sim/match/match_view.h"
#include "view/hud/building/resource_items.h"
#include "view/resources/prefab_manager.h"
#include "view/texts/descriptions.h"
#include "view/texts/gift_text.h"

void TabBossEventItem::Init(const BossEventConfig& config, int index) {
    anim = GetObject().Get<UIAnimation>();
    ButtonClick->onClick.Listen(*this, [this] { OnClicked.Raise(); });
    TitleText->SetKey(fmt::format("boss_event_title_{}", index));
    Icon->SetSprite(GetScope().Need<PrefabManager>().GetBossEventIconSprite(std::to_string(index)));
    BuffText->SetText(DescribeEffect(index));
    _offer = &config;
}

std::string TabBossEventItem::DescribeResources() const {
    const auto& texts = GetScope().Need<Localization>();
    const Descriptions descriptions(GetScope());
    std::string gains, losses;
    for (const auto& [key, count] : _offer->Resources()) {
        const std::string name = '\n' + descriptions.GetResourceNameWithIconByKey(key) + ' ';
        if (count >= 0) {
            const std::string increase = Miscs::ToSpriteName("increase");
            gains += name + DescribeGift(GetScope(), {key, count}, "", increase + '\n');
            if (GetFittingAmount(GetScope(), {key, count}) == count) gains += increase;
            continue;
        }
        const int owned = GetAvailable(GetScope().Need<MatchView>(), key, false);
        const std::string price = owned + count < 0 ? Miscs::SetDecreasedColor(count) : Miscs::SetEmphasizeColor(count);
        losses += fmt::format("{}{} ({}{})", name, owned, price, Miscs::ToSpriteName("decrease"));
    }
    if (!gains.empty()) gains = Miscs::SetBold(texts.Translate("获得奖励")) + gains;
    if (!losses.empty()) losses = Miscs::SetBold(texts.Translate("失去资源")) + losses;
    if (gains.empty() && losses.empty()) return texts.Translate("什么也不会发生");
    return gains + (gains.empty() || losses.empty() ? "" : "\n") + losses;
}

// The first offer makes the attack easier, the third and later ones harder.
std::string TabBossEventItem::DescribeEffect(int index) const {
    constexpr Color Colors[] = {Consts::DecreasedTextColor, Consts::EmphasizeTextColor, Consts::IncreasedTextColor};
    const int effect = std::min(index, 2);
    const auto& texts = GetScope().Need<Localization>();
    return texts.Translate("本次进攻难度") +
           Miscs::SetColor(texts.GetLocalizedStr(fmt::format("boss_event_effect_{}", effect)), Colors[effect]);
}

void TabBossEventItem::SetSelected(bool selected, bool force) {
    if (!force && selected == isSelected) return;
    isSelected = selected;
    SelectImage->GetObject().SetLocalScale(Vector3{1, 1, 1} * selected);
    if (anim) selected ? anim->PlaySpecialAnimation1() : anim->PlaySpecialAnimation2();
}

void TabBossEventItem::Confirm() const {
    if (anim) anim->PlayInteractAnimation();
}
