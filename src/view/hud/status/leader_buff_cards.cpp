#include "view/hud/status/leader_buff_cards.h"

#include "sim/data/localization.h"
#include "sim/data/rows/buff_rows.h"
#include "sim/data/tables/configurator.h"
#include "sim/data/text_colors.h"
#include "view/resources/prefab_manager.h"
#include "view/sound/audio_manager.h"
#include "view/texts/buff_descriptions.h"
#include "view/texts/descriptions.h"
#include "view/ui/widgets/basic/tool_tips_view.h"

void GameInfoLeaderBuffNode::Init(int leaderBuffId) {
    Scope& scope = GetScope();
    const LeaderBuffConfig* config = scope.Need<Configurator>().Get<LeaderBuffConfig>().At(leaderBuffId);
    if (!config) return;  // Of an older save, say.
    iconImage->SetSprite(scope.Need<PrefabManager>().GetGameBuffIconSprite(config->icon));
    nameText->SetKey(config->name_key);
    descText->SetText(BuffDescriptions(scope).GetLeaderBuffDesc(*config));
}

void TabLeaderBuffItem::Init(const LeaderBuffConfig& config) {
    Scope& scope = GetScope();
    TitleText->SetKey(config.name_key);
    Icon->SetSprite(scope.Need<PrefabManager>().GetGameBuffIconSprite(config.icon));
    QualityText->SetText(Descriptions(scope).GetQualityNameColored(int(config.quality)));
    QualityImage->SetColor(Miscs::GetQualityColor(config.quality));

    const BuffDescriptions buffs(scope);
    std::string lines;
    for (const int id : config.buffs) lines += buffs.GetGameBuffDescriptionById(id) + "\n";
    DescText->SetText(lines);
}

void TabLeaderBuffItem::SetSelected(bool select, bool force) {
    if (select == _isSelected && !force) return;
    _isSelected = select;
    SelectImage->SetActive(select);
    if (const auto animator = GetObject().Get<UIAnimator>()) animator->SetFlag("Marking", select);
}

void TabLeaderBuffItem::OnConfirm() {
    if (const auto animator = GetObject().Get<UIAnimator>()) animator->Play("Confirm");
    GetScope().Need<AudioManager>().Play("level_up_confirm");
}

void EndlessBuffIcon::Init(const EndlessBuffData& buff) {
    _buff = buff;
    const EndlessBuffConfig* config = GetScope().Need<Configurator>().Get<EndlessBuffConfig>().At(buff.id);
    if (!config) return;
    IconImage->SetSprite(GetScope().Need<PrefabManager>().GetGameBuffIconSprite(config->icon));
    QualityImage->SetColor(Miscs::GetQualityColor(config->quality));
}

void EndlessBuffIcon::OnClick() {
    const EndlessBuffConfig* config = GetScope().Need<Configurator>().Get<EndlessBuffConfig>().At(_buff.id);
    if (!config) return;
    ShowTip(RectTransform::Of(GetObject()), BuffDescriptions(GetScope()).GetEndlessBuffDesc(*config, _buff.target));
}
