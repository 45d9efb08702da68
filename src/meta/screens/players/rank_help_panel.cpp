#include "meta/screens/players/rank_help_panel.h"

#include <fmt/format.h>

#include "engine/base/scope.h"
#include "engine/template/templates.h"
#include "online/player/match_player.h"
#include "online/player/players/user_division.h"
#include "sim/data/localization.h"
#include "sim/data/lookups/score_lookups.h"
#include "view/resources/prefab_manager.h"

void DivisionUnit::SetInfo(const DivisionConfig& config, bool isCurrent) {
    divisionIcon->SetSprite(GetScope().Need<PrefabManager>().GetDivisionIconSprite(config.level));
    divisionName->SetText(GetScope().Need<Localization>().GetDivisionNameByDivision(config.level + 1));
    divisionScoreText->SetText(std::to_string(config.count));
    currentDivisionIndicator->SetActive(isCurrent);
    if (isCurrent) bg->SetThemeColor(currentDivisionColor);
}

void RankHelpPanel::OnAwake() {
    const auto* own = PlayerScope(GetScope()).Find<UserDivision>();
    ShowPlace();
    ShowDivisions(own && own->DivisionInfo() ? own->DivisionInfo()->Division : 0);
}

void RankHelpPanel::ShowPlace() {
    const auto* own = PlayerScope(GetScope()).Find<UserDivision>();
    const int placeFromBelow = own ? own->TotalCountInRank - own->Rank - 1 : -1;
    if (placeFromBelow < 0 || own->Rank < 0 || !own->DivisionInfo()) {
        rankAddingText->SetKey("下次结算：暂无分组");
        currentRankText->SetKey("当前排名：暂无分组");
        currentScoreText->SetKey("当前积分：暂无分组");
        return;
    }
    const auto& tables = GetScope().Need<Configurator>();
    const int division = own->DivisionInfo()->Division;
    const int gain = GetSettlementScore(tables, placeFromBelow, division);
    const int step = GetSettlementScore(tables, placeFromBelow + 1, division) - gain;
    const std::string signedGain = fmt::format("{:+}", gain);
    currentRankText->SetKey("当前排名：第{0}名", {std::to_string(own->Rank + 1)});
    currentScoreText->SetKey("当前积分：{0}", {std::to_string(own->DivisionInfo()->DivisionScore)});
    if (own->Rank == 0)
        rankAddingText->SetKey("下次结算：{0}积分", {signedGain});
    else
        rankAddingText->SetKey("下次结算：{0}积分（每上升一个名次+{1}积分）", {signedGain, std::to_string(step)});
}

void RankHelpPanel::ShowDivisions(int currentDivision) {
    const auto& divisions = GetScope().Need<Configurator>().Get<DivisionConfig>().Rows();
    const float growth = (endHeight - startHeight) / float(divisions.size());
    float height = startHeight;
    for (const DivisionConfig& division : divisions) {
        Object& unit = *GetScope().Need<Templates>().Instantiate("division_unit", *divisionHolder);
        auto& rectangle = RectTransform::Of(unit);
        rectangle.SetSizeDelta({rectangle.SizeDelta().x, height});
        unit.Get<DivisionUnit>()->SetInfo(division, division.level + 1 == currentDivision);
        height += growth;
    }
}
