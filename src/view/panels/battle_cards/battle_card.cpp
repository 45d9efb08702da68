#include "view/panels/battle_cards/battle_card.h"

#include <fmt/format.h>

#include "sim/data/localization.h"
#include "sim/data/rows/enemy_rows.h"
#include "sim/data/text_colors.h"
#include "view/resources/prefab_manager.h"
#include "view/texts/buff_descriptions.h"
#include "view/texts/descriptions.h"

void BattleCard::Init(const BattleCardConfig& card) const {
    const int type = int(card.type);
    const std::string name = GetScope().Need<Localization>().GetLocalizedStr(fmt::format("battle_card_name_{}", type));
    QualityImage->SetColor(Miscs::GetQualityColor(card.quality));
    QualityNameText->SetText(Descriptions(GetScope()).GetQualityNameColored(card.quality));
    QualityLevelText->SetText(Miscs::Repeat(Miscs::ToSpriteName("level_star"), card.quality + 1));
    SpriteText->SetText(Miscs::ToSpriteName(fmt::format("battle_card_type_{}", type)));
    Icon->SetSprite(GetScope().Need<PrefabManager>().GetBattleCardIcon(type));
    Title->SetText(Miscs::SetColor(name, Consts::BattleCardColorByType[size_t(type)]));
    Desc->SetText(Describe(card));
}

std::string BattleCard::Describe(const BattleCardConfig& card) const {
    constexpr float TypeSizePercent = 120;
    const auto& texts = GetScope().Need<Localization>();
    const std::string type = texts.GetLocalizedStr(fmt::format("battle_card_type_{}", int(card.type)));
    std::string text =
        Miscs::SetSizePercent(Miscs::SetColor(type, Consts::BattleCardColorByType[size_t(card.type)]), TypeSizePercent);
    std::string robbed;
    for (const auto& [key, count] : card.RobbingResourceList())
        robbed += fmt::format("{}{} ", Miscs::ToSpriteName(key), count);
    if (!robbed.empty()) text += '\n' + texts.GetLocalizedStr("battle_card_desc_robbing", {robbed});
    const BuffDescriptions descriptions(GetScope());
    for (const int buff : card.buff_list) text += '\n' + descriptions.GetGameBuffDescriptionById(buff);
    return text;
}
