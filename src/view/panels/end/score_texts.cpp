#include "view/panels/end/score_texts.h"

#include <fmt/format.h>

#include <algorithm>
#include <array>

#include "engine/text/numbers.h"
#include "engine/text/strings.h"
#include "sim/data/rows/progress_rows.h"
#include "sim/data/tables/configurator.h"

namespace {

constexpr std::string_view MarkPrefix = "selection_";

std::string TitleOfMark(const Scope& scope, std::string_view id) {
    int mark = -1;
    TypeParse::TryParse(id, mark);
    const auto* row = scope.Need<Configurator>().Get<DifficultySelectionConfig>().At(mark);
    return scope.Need<Localization>().GetLocalizedStr("game_difficulty_mark_" + (row ? row->key : std::string(id)));
}

std::string MeasureOf(const Localization& texts, const ScoreUnit& line) {
    if (Miscs::Approximately(line.Original, -1.0f)) return "";
    if (line.Key == "map") return fmt::format("{:.1f}%", line.Original * 100);
    if (line.Key == "time") return fmt::format("{:.1f}", line.Original) + texts.GetLocalizedStr("basic_second_abbr");
    return Miscs::NumberText(line.Original);
}

}  // namespace

bool IsScoreShown(const ScoreUnit& line) {
    constexpr std::array<std::string_view, 3> Factors = {"reborn", "win", "difficulty"};
    return !std::ranges::count(Factors, line.Key) || !Miscs::Approximately(line.Multipler, 1.0f);
}

std::string DescribeScore(const Scope& scope, const ScoreUnit& line, std::optional<size_t> place) {
    const auto& texts = scope.Need<Localization>();
    std::string title = line.Key.starts_with(MarkPrefix)
                            ? TitleOfMark(scope, std::string_view(line.Key).substr(MarkPrefix.size()))
                            : texts.GetScoreTitleByKey(line.Key);
    if (line.Key == "contribute" && place) title += texts.Translate("第{0}名", {std::to_string(*place)});
    return title + ": " + MeasureOf(texts, line);
}

std::string DescribeBattleResult(const Localization& texts, const UserBattleInfo& battle) {
    return texts.Translate("您获得了第{0}名！\n积分 {1}{2}",
                           {std::to_string(battle.LastRank + 1), battle.LastScoreChange >= 0 ? "+" : "",
                            std::to_string(battle.LastScoreChange)});
}
