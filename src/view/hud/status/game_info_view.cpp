/*
 * Fills the match info view from the match setup and the enemy model when the view awakes. Labels
 * and buff sections with nothing to show are switched off, and the scroll area is hidden only if
 * both buff lists are empty. The leader buffs arrive already filtered to those that still have an
 * effect. A separate button component opens the view.
 */
#include "view/hud/status/game_info_view.h"

#include <fmt/format.h>

#include "engine/template/templates.h"
#include "sim/data/localization.h"
#include "sim/match/match_view.h"
#include "sim/units/enemies/enemy_model.h"
#include "view/hud/status/leader_buff_cards.h"
#include "view/ui/framework/screens/ui_view_system.h"

namespace {

// Creates a child for each buff and hands the buff to the Init of `Item`, which must accept that
// type. Existing children are kept, so call it once for each holder.
template <typename Item, typename Buff>
void ShowBuffs(Object& title, Object& holder, const std::string& key, const std::vector<Buff>& buffs) {
    title.SetActive(!buffs.empty());
    holder.SetActive(!buffs.empty());
    for (const Buff& buff : buffs)
        holder.GetScope().Need<Templates>().Instantiate(key, holder)->template Get<Item>()->Init(buff);
}

}  // namespace

void GameInfoView::OnAwake() {
    const auto& setup = GetScope().Need<MatchView>().Read<MatchSetup>();
    ShowDifficulty(setup);
    ShowDifficultyMarks();
    const std::vector<int> leaderBuffs = GetLastingLeaderBuffs(GetScope());
    ShowBuffs<GameInfoLeaderBuffNode>(*LeaderBuffText, *LeaderBuffHolder, "game_info_leader_buff", leaderBuffs);
    ShowBuffs<EndlessBuffIcon>(*EndlessBuffText, *EndlessBuffHolder, "endless_buff_icon", setup.endlessBuffs);
    ItemScrollRect->GetObject().SetActive(!leaderBuffs.empty() || !setup.endlessBuffs.empty());
}

void GameInfoView::ShowDifficulty(const MatchSetup& setup) const {
    DifficultyText->GetObject().SetActive(!setup.IsBattleMode());  // A battle's enemies do not depend on it.
    // Levels and difficulties count from 0: difficulty 1 with level 4 reads as 2 and 5.
    const std::string level = std::to_string(setup.difficultyLevel + 1);
    if (setup.mapType == GameMapType::EndlessMap) return DifficultyText->SetKey("无尽模式：第{0}关", {level});
    DifficultyText->SetKey("难度：{0}-第{1}层", {std::to_string(setup.difficulty + 1), level});
}

void GameInfoView::ShowDifficultyMarks() const {
    std::string lines;
    for (const DifficultySelectionConfig* mark :
         GetScope().Need<MatchView>().Read<EnemyModel>().GetDifficultySelections()) {
        // The break goes before each line except the first, so the text has no blank line at its
        // end.
        lines += (lines.empty() ? "" : "\n") +
                 GetScope().Need<Localization>().GetLocalizedStr("game_difficulty_mark_" + mark->key);
    }
    DifficultySelectionText->GetObject().SetActive(!lines.empty());
    DifficultySelectionText->SetText(lines);
}

void GameInfoBtn::ShowGameInfoView() { GetScope().Need<UIViewSystem>().ShowUIView<GameInfoView>("game_info_view"); }
