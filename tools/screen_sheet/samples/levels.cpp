/*
 * Fills the pages for choosing how to play: mode tabs, kept runs, difficulties and random buffs.
 * Most steps act at once, but showing a kept run and clicking a buff are put off through Tweens,
 * so these samples are complete only after time has moved on a little.
 */
#include "engine/base/scope.h"
#include "engine/motion/tweens.h"
#include "engine/template/templates.h"
#include "meta/roads/random_buff_node.h"
#include "meta/roads/random_buff_panel.h"
#include "meta/screens/levels/difficulty_info_view.h"
#include "meta/screens/levels/game_mode_selection_panel.h"
#include "meta/screens/levels/level_selection_panel.h"
#include "screen_sheet/samples/sample_lists.h"
#include "sim/data/rows/progress_rows.h"
#include "sim/data/tables/configurator.h"

namespace {

// Gives the panel about the size that it has in its page, and room for the gauge on its left.
void ShowWithGauge(Object& panel) { RectTransform::Of(panel).SetPlacement(Anchor::Center, {}, {860, 480}); }

// Shows a saved run. First waits for the page's own search for saves, which would hide this run.
void ShowRun(Object& page, const KeptRun& run) {
    // The run is captured by copy, because the caller's temporary is gone when the delay ends. The
    // page is captured by reference and must still exist then.
    page.GetScope().Need<Tweens>().After(page, 0.01f,
                                         [&page, run] { page.GetWithin<LevelSelectionPanel>()->ShowRun(run); });
}

void ShowKeptTown(Object& page) {
    ShowRun(page, {KeptRun::State::Found, {.time_ticks = 130, .difficulty = 1, .difficulty_level = 1}});
}

void ShowUnreadableTown(Object& page) { ShowRun(page, {KeptRun::State::Unreadable, {}}); }

// The tab number is a template argument, so each tab gives a plain function for the list. It goes
// through the button's click event, as a player would.
template <int Tab>
void OpenWayToPlay(Object& page) {
    page.Get<GameModeSelectionPanel>()->TopTabList[Tab].TriggerBtn->onClick.Raise();
}

template <int Difficulty>
void ShowDifficulty(Object& view) {
    // Looks the row up by difficulty number and dereferences it, so the number must exist in the
    // table.
    view.Get<DifficultyInfoView>()->Init(*view.GetScope().Need<Configurator>().Get<DifficultyConfig>().At(Difficulty));
}

void ShowBuffs(Object& panel) { panel.Get<RandomBuffPanel>()->Init({4, 7}); }

// Builds the two reels by hand under the panel's holder instead of calling the panel's Init, which
// gives access to each node's speed and click.
void TellBuffs(Object& panel) {
    Object& reels = *panel.Get<RandomBuffPanel>()->contentHolder;
    for (const int buff : {4, 7}) {
        const Ref<Object> reel = panel.GetScope().Need<Templates>().Instantiate("random_buff_node", reels);
        auto& node = *reel->Get<RandomBuffNode>();
        // Set before Init, so the reel runs at this very high speed from the start.
        node.scrollSpeed = 1e5f;
        node.Init(buff, 6);
        // Only the reel of buff 7 is clicked, 0.05 seconds later, so the other one stays unopened
        // beside it.
        if (buff == 7) panel.GetScope().Need<Tweens>().After(node, 0.05f, [&node] { node.OnClick(); });
    }
}

}  // namespace

SampleList LevelsSamples() {
    return {
        {"difficulty_info_view", ShowDifficulty<1>},
        {"difficulty_info_view:little", ShowDifficulty<3>},
        {"game_mode_selection_panel:endless", OpenWayToPlay<1>},
        {"game_mode_selection_panel:kept", ShowKeptTown},
        {"game_mode_selection_panel:rooms", OpenWayToPlay<2>},
        {"game_mode_selection_panel:unreadable", ShowUnreadableTown},
        {"level_selection_panel", ShowWithGauge},
        {"random_buff_panel", ShowBuffs},
        {"random_buff_panel:told", TellBuffs},
    };
}
