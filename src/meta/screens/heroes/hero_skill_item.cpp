#include "meta/screens/heroes/hero_skill_item.h"

#include "sim/data/rows/buff_rows.h"
#include "sim/data/text_colors.h"
#include "view/resources/prefab_manager.h"
#include "view/texts/buff_descriptions.h"

void HeroSkillItem::Init(const LeaderBuffConfig& leaderBuff) {
    NameText->SetKey(leaderBuff.name_key);
    NameText->SetColor(Miscs::GetQualityColor(leaderBuff.quality));
    IconImage->SetSprite(GetScope().Need<PrefabManager>().GetGameBuffIconSprite(leaderBuff.icon));
    std::string lines;
    for (const int buff : leaderBuff.buffs)
        lines += (lines.empty() ? "" : "\n") + BuffDescriptions(GetScope()).GetGameBuffDescriptionById(buff);
    DescriptionText->SetText(lines);
}
