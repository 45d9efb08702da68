#include <utility>

#include "screen_sheet/samples/sample_lists.h"
#include "screen_sheet/samples/sample_town.h"
#include "sim/match/match.h"
#include "sim/units/soldiers/soldier_model.h"
#include "view/panels/choices/lab_level_up_panel.h"
#include "view/panels/choices/soldier_level_up_panel.h"

namespace {

using NewGroup = LevelUpSelectionInfoAddNewSoldierGroupDao;
using NewTower = LevelUpSelectionInfoAddDefenceTowerDao;
using Discovery = LevelUpSelectionInfoUnlockBuildingDao;
using OneMore = LevelUpSelectionInfoAddBuildingCountDao;
using Gift = LevelUpSelectionInfoAddResourcesDao;
using GroupUpgrade = LevelUpSelectionInfoUpgradeMilitaryDao;
using TowerUpgrade = LevelUpSelectionInfoUpgradeDefenceTowerDao;
using BuffCard = LevelUpSelectionInfoAddInGameBuffDao;

template <typename Choice>
void ShowCard(Object& card, Choice choice) {
    RaiseArmy(card);
    card.Get<LevelUpTabBase>()->Init(std::move(choice));
}

void ShowLabHand(Object& panel) {
    Darken(panel);
    panel.Get<LabLevelUpPanel>()->Init(
        {.selections = {Discovery{{}, 12}, Discovery{{}, 3}, Discovery{{}, 8}, OneMore{{}, "tea_house_0", false},
                        Gift{{}, {{"wood", 340}, {"food", 21}}}}});  // More wood than the stock can hold.
}

void ShowArmyHand(Object& panel) {
    Darken(panel);
    RaiseArmy(panel);
    panel.Get<SoldierLevelUpPanel>()->Init(
        {.selections = {NewGroup{{}, 2}, GroupUpgrade{{}, 0}, BuffCard{{}, 6, "heron_archer", "flame"}}, .paid = true});
}

void ShowBondsThatEndBoons(Object& panel) {
    constexpr int LoneWolf = 34, HeronArchers = 3;
    Darken(panel);
    Match& match = RaiseArmy(panel);
    auto& taken = match.Need<SoldierModel>().Change().in_game_buff_list;
    const auto before = taken;
    for (const char* unit : {"harpooner", "arrow_tower"})
        taken.push_back({LoneWolf, match.Need<MatchSetup>().localPlayerId, unit});
    auto& page = *panel.Get<SoldierLevelUpPanel>();
    page.Init({.selections = {NewGroup{{}, HeronArchers}}, .paid = true});
    taken = before;
    page.OnSelectLab(0);
}

void ShowBoonForTheLastLevel(Object& card) {
    constexpr int FieldPromotion = 51;
    DefenceTowerDao& tower = *RaiseArmy(card).Need<SoldierModel>().GetDefenceTowerDaoByKey("arrow_tower");
    const int level = std::exchange(tower.level, tower.config->MaxLevel() - 1);
    ShowCard(card, BuffCard{{}, FieldPromotion, tower.key});
    tower.level = level;
}

void ShowArmyPrice(Object& panel) {
    Darken(panel);
    constexpr int LevelWithIron = 20;
    auto& army = RaiseArmy(panel).Need<SoldierModel>();
    while (army.GetCurrentSoldierUpgradeLevelConfig()->id < LevelWithIron) army.LevelUp();
    panel.Get<SoldierLevelUpPanel>()->Init({.selections = {NewGroup{{}, 2}}});
}

}  // namespace

SampleList ChoiceSamples() {
    return {
        {"lab_level_up_panel", ShowLabHand},
        {"level_up_tab_add_soldier_group",
         [](Object& card) {
             ShowCard(card, NewGroup{{}, 2});
         }},
        {"level_up_tab_defence_tower",
         [](Object& card) {
             ShowCard(card, NewTower{{}, "lightning_rod"});
         }},
        {"level_up_tab_duplicate_item",
         [](Object& card) {
             ShowCard(card, OneMore{{}, "yamen_0"});
         }},
        {"level_up_tab_hero_buff",
         [](Object& card) {
             ShowCard(card, BuffCard{{}, 6, "heron_archer", "flame"});
         }},
        {"level_up_tab_hero_buff:idle", ShowBoonForTheLastLevel},
        {"level_up_tab_lab",
         [](Object& card) {
             ShowCard(card, Discovery{{}, 0});
         }},
        {"level_up_tab_resource",
         [](Object& card) {
             ShowCard(card, Gift{{}, {{"wood", 34}, {"food", 21}}});
         }},
        {"level_up_tab_upgrade_defence_tower",
         [](Object& card) {
             ShowCard(card, TowerUpgrade{{}, "arrow_tower"});
         }},
        {"level_up_tab_upgrade_soldier_group",
         [](Object& card) {
             ShowCard(card, GroupUpgrade{{}, 0});
         }},
        {"soldier_level_up_panel", ShowArmyHand},
        {"soldier_level_up_panel:ends_boons", ShowBondsThatEndBoons},
        {"soldier_level_up_panel:price", ShowArmyPrice},
    };
}
