#pragma once

#include <map>
#include <string>

#include "engine/ui/controls/button.h"
#include "engine/ui/core/image.h"
#include "engine/ui/text/label.h"

struct BuildingConfig;
struct ResourceKeyPair;

// The icon of a resource that a building takes or brings.
class BuildingNeedsItem : public Component {
public:
    Ref<Image> icon;
    std::string lackingColor;  // A colour of the theme.

    void Init(const std::string& key, bool lacking);

    RECORD(BuildingNeedsItem, icon, lackingColor)
};

// An entry of the building list.
class BuildingNeedsUnit : public Component {
public:
    Ref<Image> lacking_image, classify_outline, classify_bg, building_icon;
    Ref<Label> classify_text, name_text, level_text;
    Ref<Object> free_obj, cost_item_holder, pro_item_holder, pro_title, newContainer, chosen;
    float left_count_text_scale = 0.8f;
    std::string left_count_text_color;  // A colour of the theme.

    void SetBuildingConfig(const BuildingConfig& config);
    const BuildingConfig* GetBuildingConfig() const { return _config; }
    void UpdateInfo();
    void SetSelected(bool selected);

    // Replaces the last listener.
    void AddClickListener(Event<>::Callback action);

    RECORD(BuildingNeedsUnit, lacking_image, classify_outline, classify_bg, building_icon, classify_text, name_text,
           level_text, free_obj, cost_item_holder, pro_item_holder, pro_title, newContainer, chosen,
           left_count_text_scale, left_count_text_color)

private:
    using Items = std::map<std::string, Ref<BuildingNeedsItem>>;

    std::string NameWithLeftCount() const;
    void ShowProduction();
    bool ShowCosts();
    void ShowItem(Items& items, Object& holder, const std::string& key, bool lacking);

    const BuildingConfig* _config = nullptr;
    Items _costs, _products;
};
