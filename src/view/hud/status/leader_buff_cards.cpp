/*
 * Fills the cards and icons of leader buffs and endless buffs from their configuration rows. One
 * description of what still lasts serves both to filter the match's leader buffs and to fill their
 * info nodes, so the list and the texts follow the same rule. The selectable card describes its
 * buffs as configured instead, and the endless icon builds its tip only when it is tapped.
 */
#include "view/hud/status/leader_buff_cards.h"

#include <algorithm>

#include "sim/building/resource_model.h"
#include "sim/data/localization.h"
#include "sim/data/rows/buff_rows.h"
#include "sim/data/tables/configurator.h"
#include "sim/data/text_colors.h"
#include "sim/match/match_view.h"
#include "view/resources/prefab_manager.h"
#include "view/sound/audio_manager.h"
#include "view/texts/buff_descriptions.h"
#include "view/texts/descriptions.h"
#include "view/ui/widgets/basic/tool_tips_view.h"

namespace {

// Describes the leader buff, without free buildings that are already used up. Empty if no effect is left.
std::string DescribeWhatLasts(const Scope& scene, const LeaderBuffConfig& config) {
    const BuffDescriptions texts(scene);
    const auto& match = scene.Need<MatchView>();
    // The word "empty" marks a buff without a special text. A special text is used as it is,
    // without looking at what is used up.
    if (config.special_desc != "empty") return texts.GetLeaderBuffDesc(config);
    std::string lines;
    for (const int id : config.buffs) {
        const GameBuffConfig* row = scene.Need<Configurator>().Get<GameBuffConfig>().At(id);
        if (!row) continue;
        // Works on a copy, because the count is changed below and the configured row must keep its
        // value.
        GameBuffConfig buff = *row;
        if (buff.type == GameBuffType::ADD_FREE_BUILDING) {
            const int left = match.Read<ResourceModel>().GetFreeBuildingCountByKey(buff.Text(0));
            if (left < 1) continue;
            // Shows the smaller count: if the buff grants 3 and 1 is left, the text says 1; if 5
            // are left, it says 3.
            buff.parameters[1] = std::to_string(std::min(left, buff.Integer(1)));
        }
        lines += texts.GetGameBuffDescriptionByConfig(buff) + '\n';
    }
    return lines;
}

}  // namespace

std::vector<int> GetLastingLeaderBuffs(const Scope& scene) {
    // Filters a copy, so the match setup keeps its full list.
    std::vector<int> buffs = scene.Need<MatchView>().Read<MatchSetup>().randomBuffs;
    std::erase_if(buffs, [&scene](int id) {
        const LeaderBuffConfig* config = scene.Need<Configurator>().Get<LeaderBuffConfig>().At(id);
        return !config || DescribeWhatLasts(scene, *config).empty();  // An older save may name a removed buff.
    });
    return buffs;
}

void GameInfoLeaderBuffNode::Init(int leaderBuffId) {
    Scope& scope = GetScope();
    const LeaderBuffConfig* config = scope.Need<Configurator>().Get<LeaderBuffConfig>().At(leaderBuffId);
    // An unknown id leaves the node as it was.
    if (!config) return;
    iconImage->SetSprite(scope.Need<PrefabManager>().GetGameBuffIconSprite(config->icon));
    nameText->SetKey(config->name_key);
    descText->SetText(DescribeWhatLasts(scope, *config));
}

void TabLeaderBuffItem::Init(const LeaderBuffConfig& config) {
    Scope& scope = GetScope();
    TitleText->SetKey(config.name_key);
    Icon->SetSprite(scope.Need<PrefabManager>().GetGameBuffIconSprite(config.icon));
    QualityText->SetText(Descriptions(scope).GetQualityNameColored(int(config.quality)));
    QualityImage->SetColor(Miscs::GetQualityColor(config.quality));

    // Lists the configured effects in full, including free buildings that DescribeWhatLasts would
    // reduce or leave out.
    const BuffDescriptions buffs(scope);
    std::string lines;
    for (const int id : config.buffs) lines += buffs.GetGameBuffDescriptionById(id) + "\n";
    DescText->SetText(lines);
}

void TabLeaderBuffItem::SetSelected(bool select, bool force) {
    if (select == _isSelected && !force) return;
    _isSelected = select;
    SelectImage->SetActive(select);
    // The animator is optional; without one, only the selection image shows the state.
    if (const auto animator = GetObject().Get<UIAnimator>()) animator->SetFlag("Marking", select);
}

void TabLeaderBuffItem::OnConfirm() {
    if (const auto animator = GetObject().Get<UIAnimator>()) animator->Play("Confirm");
    GetScope().Need<AudioManager>().Play("level_up_confirm");
}

void EndlessBuffIcon::Init(const EndlessBuffData& buff) {
    // Kept even if no row is found, because OnClick repeats the lookup by id and also needs the
    // buff's target.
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
