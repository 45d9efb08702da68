#include "meta/screens/players/tab_user_history.h"

#include <fmt/format.h>
#include <fmt/ranges.h>

#include <string>
#include <vector>

#include "engine/base/scope.h"
#include "engine/record/json.h"
#include "engine/template/templates.h"
#include "engine/text/rich_text.h"
#include "engine/text/strings.h"
#include "sim/core/match_setup.h"
#include "sim/data/history_records.h"
#include "sim/data/localization.h"
#include "sim/data/rows/building_rows.h"
#include "sim/data/rows/unit_rows.h"
#include "sim/data/tables/configurator.h"
#include "view/hud/status/leader_buff_cards.h"
#include "view/panels/end/score_texts.h"
#include "view/texts/time_texts.h"
#include "view/ui/widgets/basic/tool_tips_view.h"
#include "view/ui/widgets/items/tab_fight_unit.h"

namespace {

// Returns an empty record if the text can't be read.
template <typename Info>
Info ReadDynamicInfo(const UserHistory& history) {
    try {
        Info info;
        ReadJson(history.DynamicInfo, info, PlainJson);
        return info;
    } catch (const std::exception&) {
        return {};
    }
}

// Leaves out units and resources that this version of the game does not know.
HistoryDynamicInfo ReadKnownDetails(const Configurator& tables, const UserHistory& history) {
    auto info = ReadDynamicInfo<HistoryDynamicInfo>(history);
    const auto dropUnknown = [](auto& entries, const auto& rows) {
        std::erase_if(entries, [&rows](const auto& entry) { return !rows.Find(entry.key); });
    };
    dropUnknown(info.soldiers, tables.Get<SoldierGroupConfig>());
    dropUnknown(info.towers, tables.Get<DefenceTowerConfig>());
    dropUnknown(info.resourceAccuList, tables.Get<ResourceConfig>());
    return info;
}

}  // namespace

void TabUserHistory::Created() {
    GetObject().Get<Button>()->onClick.Listen(*this, [this] { ShowTip(RectTransform::Of(GetObject()), _meaning); });
}

void TabUserHistory::Init(const UserHistory& history) {
    const bool isEndless = GameMapType(history.MapType) == GameMapType::EndlessMap;
    ShowMap(history);
    TextDate->SetText(Miscs::ToDateOnlyString(history.Timestamp));
    TextTime->SetText(Miscs::FromSecondToTimeCommaFormat(int(history.GameTime)));
    TextScore->SetKey("得分{0}", {std::to_string(history.Score)});
    SoldierContainer->DestroyChildren();
    BuffHolder->DestroyChildren();
    buffs->GetObject().SetActive(isEndless);
    buffs->SetOffset({});
    TextResource->GetObject().SetActive(!isEndless);
    if (isEndless) {
        _meaning = DescribeScore(GetScope(), {"kill", float(history.KillCount)}, {});
        ShowResult("无尽", ColorEndless);
        return ShowBuffs(history);
    }
    ShowResult(history.Win ? "胜利" : "失败", history.Win ? ColorWin : ColorLoss);
    const HistoryDynamicInfo info = ReadKnownDetails(GetScope().Need<Configurator>(), history);
    ShowUnits(info);
    ShowGains(history, info);
    _meaning = Explain(history, info);
}

void TabUserHistory::ShowMap(const UserHistory& history) const {
    constexpr int DifficultyUnit = 10'000;
    const std::string difficulty =
        GetScope().Need<Localization>().GetDifficultyTitleByDifficulty(history.Difficulty / DifficultyUnit);
    const std::string level = std::to_string(history.Difficulty % DifficultyUnit + 1);
    switch (GameMapType(history.MapType)) {
        case GameMapType::FreeMap:
            return TextMap->SetKey("{0}-第{1}层", {difficulty, level});
        case GameMapType::StoryMap:
            return TextMap->SetKey("成长之路");
        case GameMapType::OnlineMap:
            return TextMap->SetKey("合作模式 {0}-第{1}层", {difficulty, level});
        case GameMapType::EndlessMap:
            return TextMap->SetKey("无尽模式");
    }
    TextMap->SetText("");
}

void TabUserHistory::ShowResult(std::string_view words, std::string_view color) const {
    TextWin->SetKey(words);
    TextWin->SetThemeColor(color);
    ImgLine->SetThemeColor(color);
}

void TabUserHistory::ShowBuffs(const UserHistory& history) const {
    TextStatistic->SetText(Miscs::ToSpriteName("enemy") + std::to_string(history.KillCount));
    for (const EndlessBuffData& buff : ReadDynamicInfo<EndlessHistoryDynamicInfo>(history).buffs)
        GetScope().Need<Templates>().Instantiate("endless_buff_icon", *BuffHolder)->Get<EndlessBuffIcon>()->Init(buff);
}

void TabUserHistory::ShowUnits(const HistoryDynamicInfo& info) const {
    const auto add = [this]() -> TabFightUnit& {
        return *GetScope().Need<Templates>().Instantiate("tab_fightunit", *SoldierContainer)->Get<TabFightUnit>();
    };
    for (const auto& [key, level] : info.soldiers) add().InitSoldier(key, level);
    for (const auto& [key, level] : info.towers) add().InitTower(key, level);
    if (SoldierContainer->ChildCount() == 0) add();
}

void TabUserHistory::ShowGains(const UserHistory& history, const HistoryDynamicInfo& info) const {
    const auto with = [](std::string_view sprite, std::string_view amount) {
        return fmt::format("{}{} ", Miscs::ToSpriteName(sprite), amount);
    };
    TextStatistic->SetText(with("enemy", std::to_string(history.KillCount)) +
                           with("map", fmt::format("{:.0f}%", history.MapUnlockRatio * 100)) +
                           with("exp", fmt::format("{:.0f}", history.Exp)));
    std::string gains;
    for (const auto& [key, count] : info.resourceAccuList) gains += with(key, Miscs::NumberText(count, "N0"));
    TextResource->SetText(gains);
}

// Up to three lines: the names of the units, the scores and the goods.
std::string TabUserHistory::Explain(const UserHistory& history, const HistoryDynamicInfo& info) const {
    const auto& texts = GetScope().Need<Localization>();
    std::vector<std::string> units, scores, goods;
    for (const auto& soldiers : info.soldiers) units.push_back(texts.GetSoldierNameBykey(soldiers.key));
    for (const auto& tower : info.towers) units.push_back(texts.GetBuildingNameByKey(tower.key));
    for (const ScoreUnit& score :
         {ScoreUnit{"kill", float(history.KillCount)}, {"map", history.MapUnlockRatio}, {"exp", history.Exp}})
        scores.push_back(DescribeScore(GetScope(), score, {}));
    for (const auto& [key, count] : info.resourceAccuList)
        goods.push_back(texts.GetResourceNameByKey(key) + ": " + Miscs::NumberText(count, "N0"));
    std::string lines;
    for (const auto* line : {&units, &scores, &goods})
        if (!line->empty()) lines += fmt::format("{}{}", lines.empty() ? "" : "\n", fmt::join(*line, " · "));
    return lines;
}
