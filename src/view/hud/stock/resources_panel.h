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

// The stock along the rim of a match: what the player has, what a day brings, and how many workers are free. It looks
// ten times a second. A gain is counted when the icons that fly here have arrived, and what a building costs pulses
// while the player places it.
class ResourcesPanel : public Component {
public:
    // Of a static resource, which the town holds and no day changes. What stands beside its number is its counter.
    struct StaticText {
        std::string key;
        Ref<Label> text;
        bool hidesNone = false;  // Without any the counter is not shown.
        RECORD(StaticText, key, text, hidesNone)
    };

    std::vector<StaticText> static_texts;
    Ref<Label> worker_text;
    Ref<Object> dynamic_res_holder, intro_holder;
    Ref<ProgressBar> res_update_progress_bar;  // Of the day: at its end the stock is settled.
    float ResourceChangeTime = 0.5f;
    float ResourceIconFlyingTime = 1.3f;
    Vector2 TextChangeHolderPositionOffset;  // Of the text that counts a change away, from the middle of the number.

    // The counter into which icons of a resource fly; null for one that is not shown.
    Ref<RectTransform> GetTargetTransformByKey(std::string_view key) const;

    // Ends the pulsing of what a building costs.
    void ResetFocusedResource();

    // Says at the pointer what the resource of that counter is good for, until the next press beside both.
    void OnClickShowResourceIntro(const std::string& key, Object& counter);

    RECORD(ResourcesPanel, static_texts, worker_text, dynamic_res_holder, intro_holder, res_update_progress_bar,
           ResourceChangeTime, ResourceIconFlyingTime, TextChangeHolderPositionOffset)

private:
    struct Counter {
        Ref<RectTransform> target;
        Ref<Label> number;
        Ref<UIResourceItem> item;   // Of a dynamic resource.
        Ref<UITextCounter> change;  // While a change is counted away.
        int count = 0;              // As it was last seen.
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
    bool _wasAway = true;                  // Since the last look. What has changed meanwhile is no news.
};
