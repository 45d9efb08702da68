#include "view/hud/placing/building_intro.h"

#include <fmt/format.h>

#include <algorithm>

#include "engine/template/templates.h"
#include "sim/building/building_worth.h"
#include "sim/core/match_setup.h"
#include "sim/data/localization.h"
#include "sim/data/lookups/match_tables.h"
#include "sim/data/text_colors.h"
#include "sim/match/building_requests.h"
#include "sim/match/match_view.h"
#include "sim/units/soldiers/soldier_controller.h"
#include "sim/units/soldiers/soldier_model.h"
#include "view/texts/buff_descriptions.h"
#include "view/texts/building_gains.h"
#include "view/texts/descriptions.h"
#include "view/ui/framework/timers/match_timers.h"

void BuildingIntroItem::Init(std::string_view title, std::string_view content) {
    TitleText->SetText(title);
    ContentText->SetText(content);
}

// Asks the player to choose a building, unless the surrounding panel has already called Init.
void BuildingIntro::Created() {
    if (!_config) Init(nullptr);
    if (need_update) GetScope().Need<MatchTimers>().KeepUpToDate(*this, [this] { UpdateCostResourceItems(); });
}

void BuildingIntro::Init(const BuildingConfig* config) {
    _match = &GetScope().Need<MatchView>();
    if (config != _config) scroll->SetOffset({});
    _config = config;
    for (const auto& block : {free_container, cost_container, pro_container, descrip_holder}) block->SetActive(config);
    ShowTitle();
    ShowAttack();
    if (!config) return;
    UpdateCostResourceItems();
    ShowGains();
    ShowRules();
}

void BuildingIntro::ShowTitle() {
    const auto& texts = GetScope().Need<Localization>();
    if (!_config) {
        name_text->SetKey("building_intro_panel_default_title");
        intro_text->SetKey("building_intro_panel_default_mainbody");
        for (const auto& label : {level_text, time_text, roast_text}) label->SetText("");
        return;
    }
    const Descriptions descriptions(GetScope());
    const DefenceTowerDao* tower = _match->Read<SoldierController>().GetDefenceTowerDaoByKey(_config->key, LocalPlayer);
    LessonRules rules = _match->Read<LessonRules>();
    rules.halvesDurations = false;  // Shows the usual duration, although a lesson halves it.
    const Fix seconds =
        _config->GetBuildDuration(rules, _match->Read<GameBuffController>().GetGlobalBuffData().BuildingDurationRate());
    name_text->SetText(texts.GetBuildingNameByKey(_config->key));
    const bool isTower = _config->building_type == BuildingTypeType::ATTACK;
    level_text->SetText(fmt::format("{}{} {}", descriptions.GetLevelStarsByBuildingKey(_config->key, tower),
                                    descriptions.GetProductionLinkInfoByBuildingKey(_config->key, false),
                                    isTower ? "" : descriptions.GetBuildingLevelByConfig(*_config)));
    time_text->SetText(fmt::format("{}{}{}", Miscs::ToSpriteName("time"), seconds.ToString(),
                                   texts.GetLocalizedStr("basic_second_abbr")));
    intro_text->SetText(texts.GetBuildingIntroByKey(_config->key));
    roast_text->SetText(texts.GetBuildingRoastByKey(_config->key));
}

void BuildingIntro::ShowAttack() {
    const auto& army = _match->Read<SoldierModel>();
    const DefenceTowerDao* tower = _config ? army.GetDefenceTowerDaoByKey(_config->key) : nullptr;
    attack->GetObject().SetActive(tower);
    if (tower) attack->InitOrUpdate(*tower);
}

void BuildingIntro::UpdateCostResourceItems() {
    if (!_config) return;
    std::vector<ShownResource> costs;
    for (const ResourceKeyPair& cost : _match->Read<BuildingWorth>().GetBuildingCost(*_config))
        costs.push_back(ShownCost(*_match, cost, false));
    for (const ResourceKeyPair& cost : _config->production_config.production_mines_list)
        costs.push_back(ShownCost(*_match, cost, true));
    _costItems.Show(*cost_item_holder, costs);
    const bool isFree = _match->Read<BuildingRequests>().CountFreeBuildings(*_config) > 0;
    free_container->SetActive(isFree);
    cost_container->SetActive(!isFree && !costs.empty());
}

void BuildingIntro::ShowGains() {
    const BuildingGains gains = GetBuildingGains(*_match, *_config);
    const GlobalBuffData& buffs = _match->Read<GameBuffController>().GetGlobalBuffData();
    std::vector<ShownResource> shown;
    const auto add = [&](const std::vector<ResourceKeyPair>& resources, bool isPerDay) {
        for (const auto& [key, count] : resources) {
            const Fix rate = isPerDay ? buffs.GetResourceProductionRatio(key) : buffs.GetStaticResourceRatio(key);
            shown.push_back(
                {key, AmountAtAnyPlace(*_config, count, rate), BuildingResourceItem::ItemStyle::provide, isPerDay});
        }
    };
    add(gains.once, false);
    add(gains.daily, true);
    const auto placeOf = [](const ShownResource& gain) { return gain.key != "exp" ? 2 : gain.isPerDay ? 0 : 1; };
    std::ranges::stable_sort(shown, {}, placeOf);  // Experience comes first.
    _gainItems.Show(*pro_item_holder, shown);
    const auto write = [](Label& label, const std::string& line) {
        label.SetText(line);
        label.GetObject().SetActive(!line.empty());
    };
    write(*defence_text, DescribeDefence(gains));
    write(*room_text, DescribeRoom(GetScope().Need<Localization>(), gains));
    pro_container->SetActive(!shown.empty() || !gains.room.empty() || !gains.defence.empty());
}

void BuildingIntro::ShowRules() {
    const std::vector<Rule> rules = GetRules();
    while (_descrip_items.size() < rules.size()) {
        const Ref<Object> row = GetScope().Need<Templates>().Instantiate("building_intro_item", *descrip_holder);
        _descrip_items.push_back(row->Get<BuildingIntroItem>());
    }
    for (size_t i = 0; i < _descrip_items.size(); ++i) {
        _descrip_items[i]->GetObject().SetActive(i < rules.size());
        if (i < rules.size()) _descrip_items[i]->Init(rules[i].title, rules[i].content);
    }
    descrip_holder->SetActive(!rules.empty());
}

std::vector<BuildingIntro::Rule> BuildingIntro::GetRules() const {
    std::vector<Rule> rules;
    if (show_descrip) AddEffects(rules);
    if (show_keyword) AddKeywords(rules);
    return rules;
}

void BuildingIntro::AddEffects(std::vector<Rule>& rules) const {
    const auto& texts = GetScope().Need<Localization>();
    const auto& tables = _match->Read<MatchTables>().Of(LocalPlayer);
    const Descriptions descriptions(GetScope());
    const BuffDescriptions buffs(GetScope(), tables);
    const auto add = [&](std::string title, const std::string& content) {
        if (content.empty()) return;
        const auto known = std::ranges::find(rules, title, &Rule::title);
        if (known == rules.end()) return rules.push_back({std::move(title), content});
        known->content += '\n' + content;
    };
    add(Miscs::SetIncreasedColor(texts.GetLocalizedStr("building_intro_panel_from_building_cover")),
        descriptions.GetProductivityDescriptionByFromBuilding(*_config));
    for (const BuffConfig& rule : tables.Get<BuffConfig>()) {
        if (rule.from_type == _config->building_type || rule.from_building == _config->id)
            add(rule.gain_exp < 0 ? texts.GetLocalizedStr("building_intro_panel_bad_neighbours")
                                  : texts.Translate("建言"),
                descriptions.GetBuffDescriptionByFromBuilding(rule));
    }
    const bool isHarmless =
        _match->Read<GameBuffController>().GetGlobalBuffData().IsDeBuffRemoved(_config->building_type);
    for (const int id : _config->property_config.building_buffs) {
        const auto* buff = tables.Get<BuildingProductionBuffConfig>().At(id);
        if (!buff || isHarmless) continue;
        const bool isGain = buff->buff_ratio > Fix::One;
        const char* title = isGain ? "building_intro_panel_buff_positive" : "building_intro_panel_buff_negative";
        add(Miscs::SetEnoughColor(texts.GetLocalizedStr(title), isGain),
            descriptions.GetBuildingProductionBuffDescriptionFromBuff(*buff, 1));
    }
    for (const int id : _config->property_config.game_buffs)
        add(Miscs::SetEmphasizeColor(texts.GetLocalizedStr("building_intro_panel_buff")),
            buffs.GetGameBuffDescriptionById(id));
}

void BuildingIntro::AddKeywords(std::vector<Rule>& rules) const {
    const std::string& keyword = _config->production_config.nr_catch;
    if (keyword != "productivity") return;
    rules.push_back({Miscs::SetIncreasedColor(GetScope().Need<Localization>().GetNaturalResourceNameByKey(keyword)),
                     Descriptions(GetScope()).GetKeyWordExplainByKey(keyword)});
}
