/*
 * Shows the endless mode page before a run, between levels and within a level, and the reward
 * details. ShowEndlessRun does the shared work on an EndlessView found somewhere below the page,
 * using LongRun unless a caller passes the wider LongestRun.
 */
#include "meta/screens/endless/endless_reward_detail_view.h"
#include "meta/screens/endless/endless_view.h"
#include "meta/screens/levels/game_mode_selection_panel.h"
#include "screen_sheet/samples/sample_lists.h"
#include "screen_sheet/samples/sample_town.h"
#include "sim/data/rows/account_rows.h"
#include "sim/data/tables/configurator.h"

namespace {

void ShowEndlessRun(Object& page, bool isBetweenLevels, const EndlessSavingDao& run = LongRun()) {
    EndlessView& view = *page.GetWithin<EndlessView>();
    view.StartGameBtn->SetInteractable(true);
    // The view gets a pointer to the run. LongestRun() passed by a caller is a temporary that ends
    // with the calling statement.
    view.ShowRun(&run, isBetweenLevels);
}

EndlessSavingDao LongestRun() {
    EndlessSavingDao run = LongRun();
    // Adds 25 entries to those already in LongRun. The ids go from 0 to 18 and then start again,
    // so 0 to 5 are added twice.
    for (int help = 0; help < 25; ++help) run.ActiveBuffs.push_back({help % 19, ""});
    run.MoneyCount = 12'345;
    run.CurrentLevel = 99;
    run.KillCount = 9'876'543;
    return run;
}

}  // namespace

SampleList EndlessSamples() {
    return {
        {"endless_panel", [](Object& page) { page.GetWithin<EndlessView>()->StartGameBtn->SetInteractable(true); }},
        {"endless_panel:level", [](Object& page) { ShowEndlessRun(page, false); }},
        {"endless_panel:long_level", [](Object& page) { ShowEndlessRun(page, false, LongestRun()); }},
        {"endless_panel:long_run", [](Object& page) { ShowEndlessRun(page, true, LongestRun()); }},
        {"endless_panel:offers", [](Object& page) { ShowEndlessRun(page, true); }},
        {"game_mode_selection_panel:offers",
         [](Object& page) {
             // Switches to the second tab through its button's own click event before filling the
             // run.
             page.Get<GameModeSelectionPanel>()->TopTabList[1].TriggerBtn->onClick.Raise();
             ShowEndlessRun(page, true);
         }},
        {"endless_reward_detail_view",
         [](Object& view) {
             const auto& rewards = view.GetScope().Need<Configurator>().Get<EndlessRewardConfig>().Rows();
             // Uses the last reward row, so the table must not be empty.
             view.Get<EndlessRewardDetailView>()->Init(rewards.back());
         }},
    };
}
