/*
 * Fills the panels of a match with sample content, so that they can be looked at without playing
 * up to them. FillPanelWithSample looks its key up in PanelSamples and hands the panel to the
 * function stored there, which finds the panel's component and calls it with prepared data. Much
 * of that data is written out here; waves, troops and translated titles are reached through the
 * panel's scope instead. RaiseArmy changes the match it finds there, so samples shown in one match
 * also share its army.
 */
#include "screen_sheet/screen_panel_samples.h"

#include <map>

#include "engine/ui/core/image.h"
#include "meta/screens/progress/function_unlock_panel.h"
#include "meta/screens/story/endless_page.h"
#include "online/backend/room_messages.h"
#include "sim/data/localization.h"
#include "sim/data/lookups/match_tables.h"
#include "sim/data/rows/buff_rows.h"
#include "sim/data/rows/tableless_rows.h"
#include "sim/match/match_view.h"
#include "sim/units/enemies/enemy_model.h"
#include "sim/units/soldiers/defence_towers.h"
#include "sim/units/soldiers/soldier_groups.h"
#include "sim/units/soldiers/soldier_model.h"
#include "view/panels/battle_cards/battle_card_panel.h"
#include "view/panels/battle_cards/battle_card_play_view.h"
#include "view/panels/bonds/bond_tips_view.h"
#include "view/panels/bonds/tab_bond_item.h"
#include "view/panels/boss/boss_dialog_panel.h"
#include "view/panels/boss/boss_event_panel.h"
#include "view/panels/choices/lab_level_up_panel.h"
#include "view/panels/choices/soldier_level_up_panel.h"
#include "view/panels/dialogs/system_intro_panel.h"
#include "view/panels/end/battle_game_over_panel.h"
#include "view/panels/end/endless_finish_panel.h"
#include "view/panels/end/game_over_opening.h"
#include "view/panels/end/game_over_pages.h"
#include "view/panels/end/tab_endless_buff_item.h"
#include "view/scenes/match_runner.h"
#include "view/ui/widgets/items/preset_card_detail_item.h"

namespace {

using NewGroup = LevelUpSelectionInfoAddNewSoldierGroupDao;
using NewTower = LevelUpSelectionInfoAddDefenceTowerDao;
using Discovery = LevelUpSelectionInfoUnlockBuildingDao;
using OneMore = LevelUpSelectionInfoAddBuildingCountDao;
using Gift = LevelUpSelectionInfoAddResourcesDao;
using GroupUpgrade = LevelUpSelectionInfoUpgradeMilitaryDao;
using TowerUpgrade = LevelUpSelectionInfoUpgradeDefenceTowerDao;
using BuffCard = LevelUpSelectionInfoAddInGameBuffDao;

// Serves attack_attr_item and attack_attr_item_fade alike. The line is given a place and a size by
// hand, because no list is built here to lay it out.
void ShowAttribute(Object& line) {
    RectTransform::Of(line).SetPlacement(Anchor::Center, {}, {212, 30});
    line.Get<PresetCardDetailItem>()->Init("dmg_penetrate", "14×3", PresetCardDetailItem::ItemType::Attribute);
}

// Its cover belongs to the game's canvas.
void Darken(const Object& panel) {
    // Added to the parent and not to the panel, so a panel must already hang under something when
    // it is darkened.
    Object& cover = *panel.Parent()->AddChild("cover");
    // First among the siblings means behind them, so the cover does not hide the panel it was
    // added for.
    cover.SetSiblingIndex(0);
    cover.Add<Image>()->SetThemeColor("cover");
}

// An army to speak of.
Match& RaiseArmy(const Object& panel) {
    Match& match = panel.GetScope().Need<HostedMatch>().match;
    const int64_t player = match.Need<MatchSetup>().localPlayerId;
    // One army is enough for a match: if the local player has a group already, nothing is added,
    // not even the tower. Calling this again for another sample therefore does not double the
    // troops.
    if (!match.Need<SoldierModel>().GetPlayerSoldierGroupList().empty()) return match;
    for (const int group : {1, 4}) match.Need<SoldierGroups>().AddSoldierGroup(group, 0, player);
    match.Need<DefenceTowers>().AddDefenceTower("arrow_tower", player);
    return match;
}

// Init is called through the common LevelUpTabBase, so one function serves the level_up_tab cards
// and the type of the choice tells what is offered. The army comes first, so that Init runs in a
// match that has troops.
template <typename Choice>
void ShowCard(Object& card, Choice choice) {
    RaiseArmy(card);
    card.Get<LevelUpTabBase>()->Init(std::move(choice));
}

// Deals five choices of three kinds, so that cards of different make stand side by side. Here paid
// is left at its default, while ShowArmyHand sets it.
void ShowLabHand(Object& panel) {
    Darken(panel);
    panel.Get<LabLevelUpPanel>()->Init(
        {.selections = {Discovery{{}, 12}, Discovery{{}, 3}, Discovery{{}, 8}, OneMore{{}, "tea_house_0", false},
                        Gift{{}, {{"wood", 34}, {"food", 21}}}}});
}

void ShowArmyHand(Object& panel) {
    Darken(panel);
    // Before Init, so that the match has troops by the time the upgrade of a group is shown.
    RaiseArmy(panel);
    panel.Get<SoldierLevelUpPanel>()->Init(
        {.selections = {NewGroup{{}, 2}, GroupUpgrade{{}, 0}, BuffCard{{}, 6, "heron_archer", "flame"}}, .paid = true});
}

void ShowBossOffers(Object& panel) {
    Darken(panel);
    for (const EnemyGenerateConfig& wave :
         panel.GetScope().Need<MatchView>().Read<EnemyModel>().GetEnemyGenerateConfigList()) {
        // The first wave with boss events is taken and the return ends the search. If no wave has
        // any, Init is not called and the panel stays as it was, with just the cover added.
        if (!wave.boss_events.empty()) return panel.Get<BossEventPanel>()->Init(wave);
    }
}

void ShowOffer(Object& offer) {
    const auto& waves = offer.GetScope().Need<MatchView>().Read<EnemyModel>();
    // Id 6 has to stay in the boss event data, since the pointer found is used straight away.
    offer.Get<TabBossEventItem>()->Init(*waves.GetBossEventConfigById(6), 0);
}

void ShowBossTalk(Object& panel) {
    Darken(panel);
    panel.Get<BossDialogPanel>()->Init({"boss_toast_old_undertow"});
}

// Battles of players

const BattleCardConfig Cards[] = {
    {.type = CardType::Attack, .res_key_list = {"wood", "food"}, .res_count_list = {40, 25}, .quality = 1},
    {.type = CardType::Defense, .buff_list = {3}, .level = 1, .quality = 2},
    {.type = CardType::Puncture, .res_key_list = {"stone"}, .res_count_list = {30}, .buff_list = {5}, .level = 2},
    {.type = CardType::Survive, .buff_list = {9}, .level = 3, .quality = 3}};

void ShowBattleHand(Object& panel) {
    Darken(panel);
    constexpr int HeldCards = 10;
    // Its id is 10, one past the ids 0 to 9 of the hand, so the card being played shares its id
    // with none of the held ones.
    const BattleCardDao playing{HeldCards, &Cards[3]};
    BattleCards::CardList hand;
    // Four rows make ten cards by going round: card 3 takes Cards[3], card 4 starts again at
    // Cards[0] and card 9 ends on Cards[1]. The hand holds pointers to the rows, which stay valid
    // because Cards lives as long as the program.
    for (int card = 0; card < HeldCards; ++card) hand.push_back({card, &Cards[size_t(card) % std::size(Cards)]});
    panel.Get<BattleCardPanel>()->Show(hand, &playing);
}

// Held still after the cards have been turned over.
void ShowCardsMeeting(Object& view) {
    auto& meeting = *view.Get<BattleCardPlayView>();
    for (const auto& [card, row] : {std::pair{meeting.PlayingCard, &Cards[0]}, {meeting.OpponentCard, &Cards[1]}})
        card->Init(*row);
    meeting.PlayerNameText->SetText("Aunt Plum");
    meeting.OpponentNameText->SetText("稻草人阿福");
    meeting.PlayingText->SetKey("被无效！");
    // The parts are found by name and used at once, so a part renamed in the template must be
    // renamed here too.
    for (const char* gone : {"own_back", "other_back", "band", "words"}) view.FindWithin(gone)->SetActive(false);
}

// The scale is set outright, so the panel is seen at full size whatever scale it starts from.
void ShowBattleEnd(Object& panel) {
    panel.SetLocalScale({1, 1, 1});
    panel.Get<BattleGameOverPanel>()->ShowRank({.LastRank = 0, .LastScoreChange = 3});
}

// These are seen as they are at their height.
void ShowVictory(Object& banner) { banner.Get<GameOverOpeningView>()->TitleText->SetKey("胜利！"); }
// Only the title differs from ShowVictory; anything else that sets a defeat apart has to be in the
// object passed in.
void ShowDefeat(Object& banner) { banner.Get<GameOverOpeningView>()->TitleText->SetKey("失败！"); }

// With all that a match can bring.
OnGameEndReply LongReply() {
    // The figures agree with each other, and a change to one should keep it so. In the first six
    // rows the last number is the points made from the one before, with fractions cut off: time
    // 1302.4 halves to 651, and map 0.4567 times 1000 gives 456. Together they make 3927. The
    // other three rows bring no points but a factor: 1.5 × 1.2 × 1.1 = 1.98. So 3927 × 1.98 =
    // 7775.46, cut to the ScoreTotal of 7775.
    return {.Scores = {{"kill", 1650, 1650},
                       {"time", 1302.4f, 651},
                       {"building", 61, 488},
                       {"resource", 2210, 442},
                       {"exp", 480, 240},
                       {"map", 0.4567f, 456},
                       {"win", -1, 0, 1.5f},
                       {"difficulty", -1, 0, 1.2f},
                       {"selection_0", -1, 0, 1.1f}},
            .GeneralReward = GeneralReward{{1, 2, 15}, {294, 22, 1}},
            .ScoreTotal = 7775};
}

// Both kinds of match end go through here. They set their title before it and call for their
// scores or coins after it, when the show animation has been started.
void ShowPanel(Object& panel) {
    panel.SetLocalScale({1, 1, 1});
    panel.Get<UIAnimation>()->DoShowAnimation();
}

// Used for game_over_panel and endless_game_over_panel, so both need GameOverPages and UIAnimation
// on the object itself.
void ShowMatchEnd(Object& panel) {
    auto& pages = *panel.Get<GameOverPages>();
    pages.titleText->SetKey("我们守住了所有敌人的进攻！");
    ShowHeroPortrait(*pages.HeroImg);
    ShowPanel(panel);
    pages.ShowScore(LongReply());
}

void ShowEndlessLevelEnd(Object& panel) {
    panel.Get<EndlessFinishPanel>()->TitleText->SetKey("我们守住了所有敌人的进攻！");
    ShowPanel(panel);
    panel.Get<EndlessFinishPanel>()->ShowCoinPanel({12, 830, 20, 36, 15});
}

// An old one, between its levels.
const EndlessSavingDao& LongRun() {
    // Static, because ShowRun is given its address and the run must outlive that call. It is built
    // once, at the first use, and then shared with tab_endless_buff_item, which shows the second
    // of the selections against the 52 in MoneyCount.
    static const EndlessSavingDao run = {.MoneyCount = 52,
                                         .ActiveBuffs = {{0, ""}, {3, ""}, {9, ""}, {14, ""}, {17, ""}},
                                         .BuffSelections = {{{1, ""}, true}, {{13, ""}, false}, {{18, ""}, false}},
                                         .CurrentLevel = 6,
                                         .KillCount = 4120};
    return run;
}

void ShowNewLevel(Object& panel) {
    const auto& texts = panel.GetScope().Need<Localization>();
    // The title is fetched from Localization rather than written out, so it follows the language
    // in use.
    panel.Get<FunctionUnlockPanel>()->Init("new_layer", {texts.GetDifficultyTitleByDifficulty(3), "10"});
}

void IntroduceTowers(Object& panel) {
    panel.Get<SystemIntroPanel>()->Init({.key = "sample"});
    // Set after Init, so that nothing Init does to the image can replace the portrait.
    panel.Get<SystemIntroPanel>()->image->SetSprite("guide_portrait");
}

// Holds the tip at its beginning by switching off the two later parts; whatever else it contains
// is left alone.
void ShowFirstWord(Object& tip) {
    for (const char* later : {"second", "third"}) tip.Child(later)->SetActive(false);
}

// The values are plain function pointers, so a lambda here must not capture anything. If a key
// were written twice, one of the entries would be dropped without a complaint, so look for a key
// before adding it.
const std::map<std::string_view, void (*)(Object& panel)> PanelSamples = {
    {"attack_attr_item", ShowAttribute},
    {"attack_attr_item_fade", ShowAttribute},
    {"battle_card", [](Object& card) { card.Get<BattleCard>()->Init(Cards[2]); }},
    {"battle_card_panel", ShowBattleHand},
    {"battle_card_play_view", ShowCardsMeeting},
    {"battle_game_over_panel", ShowBattleEnd},
    {"bond_description",
     [](Object& bond) {
         RectTransform::Of(bond).SetPlacement(Anchor::Center, {}, {440, 60});
         bond.Get<BondDescription>()->Init("hearth", 2, true);
     }},
    {"bond_tag_item", [](Object& bond) { bond.Get<TabBondItem>()->Init("watch", 3, false); }},
    {"bond_tips_view",
     [](Object& tips) {
         RaiseArmy(tips);
         tips.Get<BondTipsView>()->Init("watch", 3);
     }},
    {"boss_dialog_panel", ShowBossTalk},
    {"boss_event_panel", ShowBossOffers},
    {"endless_finish_panel", ShowEndlessLevelEnd},
    {"endless_game_over_panel", ShowMatchEnd},
    {"endless_panel", [](Object& page) { page.Get<EndlessPage>()->ShowRun(&LongRun()); }},
    {"function_unlock_panel", ShowNewLevel},
    {"game_over_opening_lose", ShowDefeat},
    {"game_over_opening_win", ShowVictory},
    {"game_over_panel", ShowMatchEnd},
    {"game_start_tip", ShowFirstWord},
    {"lab_level_up_panel", ShowLabHand},
    {"level_up_tab_add_soldier_group",
     [](Object& card) {
         ShowCard(card, NewGroup{{}, 2});
     }},
    {"level_up_tab_defence_tower",
     [](Object& card) {
         ShowCard(card, NewTower{{}, "catapult"});
     }},
    {"level_up_tab_duplicate_item",
     [](Object& card) {
         ShowCard(card, OneMore{{}, "yamen_0"});
     }},
    {"level_up_tab_hero_buff",
     [](Object& card) {
         ShowCard(card, BuffCard{{}, 6, "heron_archer", "flame"});
     }},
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
    {"system_intro_panel", IntroduceTowers},
    {"tab_boss_event", ShowOffer},
    {"tab_endless_buff_item",
     [](Object& offer) { offer.Get<TabEndlessBuffItem>()->Init(LongRun().BuffSelections[1], LongRun().MoneyCount); }},
};

}  // namespace

// True means that a sample was found and run, not that it changed much: boss_event_panel gives
// true even when no wave has boss events. On false the panel is untouched, and FillWithSample goes
// on to its own table.
bool FillPanelWithSample(std::string_view key, Object& panel) {
    const auto sample = PanelSamples.find(key);
    if (sample == PanelSamples.end()) return false;
    sample->second(panel);
    return true;
}
