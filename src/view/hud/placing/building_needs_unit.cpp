#include "view/hud/placing/building_needs_unit.h"

#include <fmt/format.h>

#include <cmath>
#include <set>

#include "engine/template/templates.h"
#include "engine/text/rich_text.h"
#include "engine/ui/layout/transform_util.h"
#include "engine/ui/paint/theme.h"
#include "sim/building/building_worth.h"
#include "sim/data/localization.h"
#include "sim/match/building_requests.h"
#include "sim/match/match_view.h"
#include "sim/units/progress/lab_model.h"
#include "sim/units/soldiers/soldier_controller.h"
#include "view/effects/hurt_effect_editor.h"
#include "view/guide/guide_system.h"
#include "view/hud/placing/building_menu.h"
#include "view/resources/prefab_manager.h"
#include "view/texts/descriptions.h"

void BuildingNeedsItem::Init(const std::string& key, bool lacking) {
    icon->SetSprite(GetScope().Need<PrefabManager>().GetResourceIconSprite(key));
    icon->SetThemeColor(lacking ? lackingColor : "white");
}

void BuildingNeedsUnit::SetBuildingConfig(const BuildingConfig& config) {
    _config = &config;
    Scope& scene = GetScope();
    const DefenceTowerDao* tower =
        scene.Need<MatchView>().Read<SoldierController>().GetDefenceTowerDaoByKey(config.key, LocalPlayer);
    const Descriptions descriptions(scene);
    level_text->SetText(descriptions.GetLevelStarsByBuildingKey(config.key, tower) +
                        descriptions.GetProductionLinkInfoByBuildingKey(config.key, false));
    name_text->SetText(NameWithLeftCount());
    classify_text->SetText(scene.Need<Localization>().GetBuildingCategoryByKey(config.category_key));
    const Color color = scene.Get<HurtEffectEditor>().GetBuildingCategoryColorByKey(config.category_key);
    classify_bg->SetColor(color);
    classify_outline->SetColor(color);
    building_icon->SetSprite(scene.Need<PrefabManager>().GetBuildingIconSpriteIncludeFinal(config.key, tower));
    ShowProduction();
    UpdateInfo();
}

std::string BuildingNeedsUnit::NameWithLeftCount() const {
    const auto& texts = GetScope().Need<Localization>();
    const std::string name = texts.GetBuildingNameByKey(_config->key);
    const int left = GetScope().Need<MatchView>().Requests().GetBuildingLeftCount(*_config);
    if (left < 1) return name;
    const std::string count = texts.Translate(" [剩余：{0}]", {std::to_string(left)});
    return fmt::format("{}<size={}%>{}</size>", name, std::lround(left_count_text_scale * 100),
                       Miscs::SetColor(count, GetScope().Need<Theme>().ColorOf(left_count_text_color)));
}

void BuildingNeedsUnit::ShowProduction() {
    for (auto& [key, item] : _products) item->GetObject().SetActive(false);
    bool bringsSome = false;
    const auto show = [&](const std::string& key) {
        ShowItem(_products, *pro_item_holder, key, false);
        bringsSome = true;
    };
    for (const ResourceKeyPair& gift : _config->res_config.resource_add_list) show(gift.key);
    for (const ResourceKeyPair& made : _config->production_config.production_add_list) show(made.key);
    if (GetScope().Need<MatchView>().Read<LabModel>().GetLabConfigByKey(_config->key)) show("exp");
    pro_title->SetActive(bringsSome);
    pro_item_holder->SetActive(bringsSome);
}

void BuildingNeedsUnit::UpdateInfo() {
    MatchView& match = GetScope().Need<MatchView>();
    const bool isFree =
        match.Requests().CountFreeBuildings(*_config) > 0 || _config->res_config.resource_minus_list.empty();
    free_obj->SetActive(isFree);
    cost_item_holder->SetActive(!isFree);
    const bool isLacking = !isFree && ShowCosts();
    const bool isAllowed = GetScope().Get<GuideSystem>().CanBuild(_config->key);
    lacking_image->GetObject().SetActive(isLacking || !isAllowed || !match.Requests().HasTowerInStock(*_config));
    newContainer->SetActive(GetScope().Get<BuildingMenu>().IsBuildingTabNew(*_config));
}

// Returns whether a resource is lacking.
bool BuildingNeedsUnit::ShowCosts() {
    MatchView& match = GetScope().Need<MatchView>();
    for (auto& [key, item] : _costs) item->GetObject().SetActive(false);
    std::set<std::string> lacking;
    for (const ResourceKeyPair& missing : match.Requests().GetShortage(*_config).resources) lacking.insert(missing.key);
    const std::vector<ResourceKeyPair> costs = match.Read<BuildingWorth>().GetBuildingCost(*_config);
    for (const auto* list : {&costs, &_config->production_config.production_mines_list}) {
        for (const ResourceKeyPair& cost : *list)
            ShowItem(_costs, *cost_item_holder, cost.key, lacking.contains(cost.key));
    }
    return !lacking.empty();
}

void BuildingNeedsUnit::ShowItem(Items& items, Object& holder, const std::string& key, bool lacking) {
    Ref<BuildingNeedsItem>& item = items[key];
    if (!item) {
        item = GetScope().Need<Templates>().Instantiate("building_button_item", holder)->Get<BuildingNeedsItem>();
    }
    TransformUtil::ShowAsLast(item->GetObject());
    item->Init(key, lacking);
}

void BuildingNeedsUnit::SetSelected(bool selected) {
    chosen->SetActive(selected);
    if (selected) newContainer->SetActive(false);
}

void BuildingNeedsUnit::AddClickListener(Event<>::Callback action) {
    GetObject().Get<Button>()->onClick.Listen(*this, std::move(action));
}
