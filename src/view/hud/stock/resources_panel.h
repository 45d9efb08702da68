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
    // The counter of a resource that has no daily production.
    struct StaticText {
        std::string key;
        Ref<Label> text;  // Its parent needs a Button.
        RECORD(StaticText, key, text)
    };

    std::vector<StaticText> static_texts;
    Ref<Label> worker_text;
    Ref<Object> dynamic_res_holder, intro_holder;
    Ref<ProgressBar> res_update_progress_bar;  // The progress of the day.
    float ResourceChangeTime = 0.5f;
    float ResourceIconFlyingTime = 1.3f;
    Vector2 TextChangeHolderPositionOffset;  // From the middle of the number to the text that shows a change.

    // The element to which a resource's icons fly. Null if there is none.
    Ref<RectTransform> GetTargetTransformByKey(std::string_view key) const;

    // Stops the pulsing of the counters, which shows what a building costs while it is being placed.
    void ResetFocusedResource();

    // Explains the counter's resource at the pointer, until the player presses elsewhere.
    void OnClickShowResourceIntro(const std::string& key, Object& counter);

    RECORD(ResourcesPanel, static_texts, worker_text, dynamic_res_holder, intro_holder, res_update_progress_bar,
           ResourceChangeTime, ResourceIconFlyingTime, TextChangeHolderPositionOffset)

private:
    struct Counter {
        Ref<RectTransform> target;
        Ref<Label> number;
        Ref<UIResourceItem> item;   // Null for the counters of static_texts.
        Ref<UITextCounter> change;  // Null while no change is shown.
        int count = 0;              // The amount at the last UpdateCount.
        bool lacks = false;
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
    int _idleWorkers = -1, _workers = -1;  // The numbers on the screen.
    bool _wasAway = true;                  // If true, changes are not animated.
};
