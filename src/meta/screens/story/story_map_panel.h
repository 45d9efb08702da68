#pragma once

#include <vector>

#include "engine/ui/controls/scroll_rect.h"
#include "meta/screens/story/story_map_arrow.h"
#include "view/ui/framework/screens/eui_base_view.h"
#include "view/ui/widgets/items/reward_item_list_component.h"
#include "view/ui/widgets/menu_news.h"

// The story as a chart of maps. Each map is a lesson.
class StoryMapPanel : public EUIBasePanel {
public:
    Ref<Object> ContentHolder, RewardObtainedTab;
    Ref<RewardItemListComponent> RewardShowComponent;
    Ref<Label> TextRewardTitle, TextMapTitle, TextMapDesc;
    Ref<ScrollRect> MapNodeScrollRect;

    // Call it after a lesson. If the player has just got its reward, the reward is presented.
    void Init(const StoryMapArg& lesson);

    void OnClickMapNode(int storyMap);
    void PlayPassOnMapNode(int storyMap);  // Also selects the map after it.
    void OnClickStart();

    RECORD_OF_BASE(StoryMapPanel, EUIBasePanel, ContentHolder, RewardObtainedTab, RewardShowComponent, TextRewardTitle,
                   TextMapTitle, TextMapDesc, MapNodeScrollRect)
    HANDLERS(StoryMapPanel, OnClickStart)

private:
    void OnAwake() override;

    void AddNode(const StoryMapConfig& row);
    void LayOutChart();
    void DrawNodeConnection(StoryMapNode& from, StoryMapNode& to);
    void ReturnToLastMap();
    void RememberPlace() const;
    void Select(int storyMap);
    void Reveal(const StoryMapNode& node);

    void Refresh();  // Call it when the player's progress has changed.
    void ShowMapDescription();
    void ShowMapReward();

    void LoadStoryMap(const StoryMapConfig& row);
    const StoryMapConfig& SelectedRow() const;

    std::vector<Ref<StoryMapNode>> _nodes;  // The index is the id of the StoryMapConfig.
    std::vector<Ref<StoryMapArrow>> _arrows;
    int _selected = -1;
    float _scale = 0;  // The scale of the chart.
};
