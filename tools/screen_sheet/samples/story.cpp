#include "meta/screens/story/story_map_panel.h"
#include "online/player/match_player.h"
#include "screen_sheet/samples/sample_lists.h"

namespace {

// One after the other, the last one just now.
template <int... Maps>
void PassMaps(Object& panel) {
    const std::vector<int> maps = {Maps...};
    if (auto* story = PlayerScope(panel.GetScope()).Find<GameMapManager>()) story->InitStoryMapUnlockState(maps);
    panel.Get<StoryMapPanel>()->OnClickMapNode(maps.back());
    panel.Get<StoryMapPanel>()->PlayPassOnMapNode(maps.back());
}

}  // namespace

SampleList StorySamples() {
    return {
        {"story_map_panel:all_passed", PassMaps<0, 1, 2, 3, 4, 5, 6, 7, 8>},
        {"story_map_panel:passed", PassMaps<0, 1, 2, 3>},
    };
}
