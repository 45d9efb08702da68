#pragma once

#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "engine/time/beat.h"
#include "engine/ui/text/label.h"
#include "view/hud/stock/ui_resource_item.h"
#include "view/ui/framework/animation/ui_text_counter.h"

class MatchView;
struct BuildingConfig;

// The stock at the edge of the screen, and how many workers are free.
class ResourcesPanel : public Component {
public:
    // The number of a static resource, which does not change from day to day. The parent of the label is its counter.
    struct StaticText {
        std::string key;
        Ref<Label> text;
        bool hidesNone = false;  // Hides the counter at 0.
        RECORD(StaticText, key, text, hidesNone)
    };

    std::vector<StaticText> static_texts;
    Ref<Label> worker_text;
    Ref<Object> dynamic_res_holder, intro_holder;
    Ref<ProgressBar> res_update_progress_bar;  // The progress of the day, at whose end the stock changes.
    float ResourceChangeTime = 0.5f;
    float ResourceIconFlyingTime = 1.3f;
    Vector2 TextChangeHolderPositionOffset;  // From the middle of the number to the text that shows a change.

    // The counter to which a resource's icons fly; null if it is not shown.
    Ref<RectTransform> GetTargetTransformByKey(std::string_view key) const;

    // Stops the counters that pulse because a building costs their resource.
    void ResetFocusedResource();

    // Explains the counter's resource at the pointer, until the player presses elsewhere.
    void OnClickShowResourceIntro(const std::string& key, Object& counter);

    RECORD(ResourcesPanel, static_texts, worker_text, dynamic_res_holder, intro_holder, res_update_progress_bar,
           ResourceChangeTime, ResourceIconFlyingTime, TextChangeHolderPositionOffset)

private:
    struct Counter {
        Ref<RectTransform> target;
        Ref<Label> number;
        Ref<UIResourceItem> item;   // Only for a dynamic resource.
        Ref<UITextCounter> change;  // Only while a change is being counted.
        int count = 0;              // The last known amount.
        bool hidesNone = false, lacks = false;
    };

    void Created() override;
    void Started() override;
    void Updated() override;

    Counter& AddItem(const std::string& key, int count);
    void FocusResourcesOf(const BuildingConfig& building);
    void ShowIntroAtClick(Button& button, const std::string& key);
    void UnscaledUpdate();
    void UpdateWorkers();
    void UpdateStock();
    void UpdateStatic(Counter& counter, int count);
    void UpdateExplorePoints();
    void UpdateCount(Counter& counter, int count);

    const MatchView* _match = nullptr;
    std::map<std::string, Counter, std::less<>> _counters;
    std::vector<std::string> _focusedResources;
    Beat _updates;
    int _idleWorkers = -1, _workers = -1;  // As they are shown.
    bool _wasAway = true;                  // Frames were being caught up, so changes are shown without animation.
};
