#pragma once

#include <string>
#include <vector>

#include "engine/ui/controls/scroll_rect.h"
#include "engine/ui/text/label.h"
#include "view/hud/building/building_info_attack_content.h"
#include "view/hud/building/resource_items.h"

class MatchView;
struct BuildingConfig;

class BuildingIntroItem : public Component {
public:
    Ref<Label> TitleText, ContentText;

    void Init(std::string_view title, std::string_view content);

    RECORD(BuildingIntroItem, TitleText, ContentText)
};

// Describes a kind of building: its costs and gains, and its rules.
class BuildingIntro : public Component {
public:
    bool need_update = true, show_descrip = true, show_keyword = true;
    Ref<Label> name_text, level_text, time_text, intro_text, roast_text, room_text, defence_text;
    Ref<Object> free_container;  // Shown instead of the cost.
    Ref<BuildingInfoAttackContent> attack;
    Ref<ScrollRect> scroll;
    Ref<Object> cost_container, cost_item_holder, pro_container, pro_item_holder, descrip_holder, intro_container;

    // Null asks the player to choose a building.
    void Init(const BuildingConfig* config);
    void UpdateCostResourceItems();

    RECORD(BuildingIntro, need_update, show_descrip, show_keyword, scroll, name_text, level_text, time_text, intro_text,
           roast_text, room_text, defence_text, free_container, attack, cost_container, cost_item_holder, pro_container,
           pro_item_holder, descrip_holder, intro_container)

private:
    struct Rule {
        std::string title, content;
    };

    void Created() override;
    void ShowTitle();
    void ShowAttack();
    void ShowGains();
    void ShowRules();
    std::vector<Rule> GetRules() const;
    void AddEffects(std::vector<Rule>& rules) const;  // How the building uses the land and affects the town.
    void AddKeywords(std::vector<Rule>& rules) const;

    const MatchView* _match = nullptr;
    const BuildingConfig* _config = nullptr;
    std::vector<Ref<BuildingIntroItem>> _descrip_items;
    ResourceItems _costItems, _gainItems;
};
