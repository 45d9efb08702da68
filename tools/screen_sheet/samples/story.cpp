#include "meta/screens/story/advice_select_panel.h"
#include "meta/screens/story/story_map_panel.h"
#include "meta/screens/story/summary_panel.h"
#include "online/player/match_player.h"
#include "screen_sheet/samples/sample_lists.h"
#include "sim/data/rows/buff_rows.h"
#include "sim/data/tables/configurator.h"

namespace {

template <int... Maps>
void PassMaps(Object& panel) {
    const std::vector<int> maps = {Maps...};
    if (auto* story = PlayerScope(panel.GetScope()).Find<GameMapManager>()) story->InitStoryMapUnlockState(maps);
    panel.Get<StoryMapPanel>()->OnClickMapNode(maps.back());
    panel.Get<StoryMapPanel>()->PlayPassOnMapNode(maps.back());
}

// The game has no advice items yet, so this shows buffs in their place.
void NameAdvices(const Object& panel) {
    int row = 0;
    for (const Ref<UIAdviceSelectItem>& item : panel.GetAllWithin<UIAdviceSelectItem>())
        item->ShowBuff(*panel.GetScope().Need<Configurator>().Get<BuffConfig>().At(row++));
}

void ShowAdvices(Object& panel) {
    panel.Get<AdviceSelectPanel>()->InitOptions({{1, 3}, {2, 1}, {3, 12}, {4, 1}, {5, 2}});
    NameAdvices(panel);
    const auto items = panel.GetAllWithin<UIAdviceSelectItem>();
    for (size_t chosen : {0, 3}) items[chosen]->OnClick();
}

void ShowKeptRun(Object& panel) {
    panel.Get<SummaryPanel>()->Init(SummaryFrom::NewGame);
    const SummaryModelDao run = {.hero_id = 1, .time_ticks = Fix(645), .last_play_time_stamp = 1'900'000'000};
    panel.Get<SummaryPanel>()->InitInfo(&run);
}

void ShowNewRun(Object& panel) {
    const auto leaves = [] {};
    panel.Get<SummaryPanel>()->Init(SummaryFrom::NewGame, {{{1, 3}, {2, 1}}, leaves, leaves});
    NameAdvices(panel);
    panel.FindWithin("buttonHolder")->Child(1)->Get<Button>()->onClick.Raise();
}

}  // namespace

SampleList StorySamples() {
    return {
        {"advice_select_panel:chosen", ShowAdvices},
        {"story_map_panel:all_passed", PassMaps<0, 1, 2, 3, 4, 5, 6, 7, 8>},
        {"story_map_panel:passed", PassMaps<0, 1, 2, 3>},
        {"summary_panel", ShowKeptRun},
        {"summary_panel:advices", ShowNewRun},
    };
}
