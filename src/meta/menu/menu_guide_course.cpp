#include "meta/menu/menu_guide_course.h"

#include <fmt/format.h>

#include <algorithm>

#include "engine/object/scenes.h"
#include "meta/menu/menu_pages.h"
#include "meta/screens/cards/preset_edit_panel.h"
#include "meta/screens/levels/game_mode_selection_panel.h"
#include "meta/screens/levels/level_selection_panel.h"
#include "meta/screens/mall/mall_panel.h"
#include "meta/screens/progress/function_unlock_panel.h"
#include "meta/screens/progress/user_achievement_panel.h"
#include "meta/screens/progress/user_level_panel.h"
#include "meta/screens/rewards/treasure_box_detail_view.h"
#include "meta/screens/rewards/treasure_box_slot.h"
#include "online/player/assets/difficulty_manager.h"
#include "online/player/assets/game_payment_manager.h"
#include "online/player/cards/user_card_manager.h"
#include "online/player/mall/store.h"
#include "online/player/progress/achievement_manager.h"
#include "online/player/rewards/level_rewards.h"
#include "online/player/rewards/treasure_boxes.h"
#include "sim/data/localization.h"
#include "sim/data/tables/configurator.h"

int GuideMoment::Marked(MenuGuideKey key, int otherwise) const {
    return player.Need<UserRemoteDataUtils>().GetDicInt(UserRemoteDataUtils::Key::MENU_GUIDE_DIC, int(key), otherwise);
}

void GuideMoment::Mark(MenuGuideKey key, int value) const {
    player.Need<UserRemoteDataUtils>().SetDicInt(UserRemoteDataUtils::Key::MENU_GUIDE_DIC, int(key), value);
}

Ref<Object> GuidePointer::Find(const GuideMoment& moment) const {
    if (find) return find(moment);
    if (moment.front && !path.starts_with('/')) return moment.front->GetObject().FindWithin(path);
    return moment.scene.Need<Scenes>().Find(path.substr(path.starts_with('/')));
}

namespace {

using Key = UserRemoteDataUtils::Key;
using Moment = const GuideMoment&;

GoalState ReachedIf(bool isReached) { return isReached ? GoalState::Reached : GoalState::Open; }
GoalState LaterUnless(bool isPossible) { return isPossible ? GoalState::Open : GoalState::Later; }

template <typename Part>
Ref<Object> ObjectOf(const Ref<Part>& component) {
    return component ? Ref<Object>(component->GetObject()) : Ref<Object>();
}

// --- Matches

GoalState HasPlayed(Moment moment) { return ReachedIf(moment.Count(Key::GAME_FINISH_COUNT) > 0); }
GoalState HasPlayedAgain(Moment moment) { return ReachedIf(moment.Count(Key::GAME_FINISH_COUNT) > 1); }
GoalState HasLost(Moment moment) {
    return LaterUnless(moment.Count(Key::GAME_FINISH_COUNT) > moment.Count(Key::GAME_WIN_COUNT));
}

Ref<Object> StartOfTown(Moment moment) {
    const auto town = moment.Front<GameModeSelectionPanel>().GetContent<LevelSelectionPanel>();
    return town ? town->GetObject().FindWithin("StartGameBtn") : Ref<Object>();
}

void OfferAnotherTry(Moment moment) {
    auto& views = moment.scene.Need<EUIViewManager>();
    const auto& texts = moment.scene.Need<Localization>();
    const auto open = [&views](const char* page) { return [&views, page] { views.ShowUIPanel<EUIBaseView>(page); }; };
    views.ShowConfirmView({.content = texts.GetLocalizedStr("guide_dialog_lost_game"),
                           .confirmCall = open("game_mode_selection_panel"),
                           .cancelCall = open("story_map_panel"),
                           .confirmText = texts.GetLocalizedStr("guide_dialog_try_again"),
                           .cancelText = texts.GetLocalizedStr("guide_dialog_learn_more"),
                           .canClose = true},
                          -1);
}

// --- The box that the first win has brought

std::optional<TreasureBoxItemData> FirstBox(Moment moment) {
    const int item = moment.player.Need<Configurator>().GetParameters().FIRST_GAME_TREASURE_BOX_ID;
    for (const auto& box : moment.player.Need<TreasureBoxes>().GetAllSlotTreasureBoxes()) {
        if (box && box->ItemId == item) return box;
    }
    return {};
}
GoalState HasUnlockedTheBox(Moment moment) {
    const auto box = FirstBox(moment);
    if (!box || box->IsUnlocking()) return GoalState::Reached;
    return LaterUnless(!moment.player.Need<TreasureBoxes>().IsThereAnyUnlockingTreasureBox());
}
GoalState HasOpenedTheBox(Moment moment) {
    const auto box = FirstBox(moment);
    return box ? LaterUnless(box->IsUnlocking()) : GoalState::Reached;
}

Ref<Object> SlotOfTheBox(Moment moment) {
    const auto shelf = moment.scene.Need<Scenes>().Find<TreasureBoxSlot>();
    return shelf ? ObjectOf(shelf->GetSlotByBoxId(FirstBox(moment)->Id)) : Ref<Object>();
}

// The button that unlocks the box from the first win. Null if the view shows another box.
Ref<Object> UnlockButton(Moment moment) {
    const auto& view = moment.Front<TreasureBoxDetailView>();
    return view.BoxId() == FirstBox(moment)->Id ? ObjectOf(view.UnlockButton) : Ref<Object>();
}

// The slot of the box from the first win, or null if the box cannot be opened yet. Shows the loading window if the box
// is ready within ten seconds.
Ref<Object> SlotOfTheReadyBox(Moment moment) {
    constexpr int LongestWait = 10;
    const int left = moment.player.Need<TreasureBoxes>().GetUnlockLeftTime(*FirstBox(moment));
    if (left < 1) return SlotOfTheBox(moment);
    if (left <= LongestWait) moment.scene.Need<EUIViewManager>().ShowLoadingWindow(float(left));
    return {};
}

// --- Pages

GuideGoal OpenPage(MenuGuideKey key, FunctionUnlockKey function) {
    return {.key = key,
            .state =
                [function](Moment moment) {
                    const auto& remote = moment.player.Need<UserRemoteDataUtils>();
                    return ReachedIf(remote.GetDicInt(Key::FUNCTION_UNLOCK, int(function)) > 0);
                },
            .act =
                [function](Moment moment) {
                    moment.player.Need<UserRemoteDataUtils>().SetDicInt(Key::FUNCTION_UNLOCK, int(function), 1);
                    moment.scene.Need<Scenes>().Find<MenuPages>()->ShowSigns(moment.player);
                }};
}

// The confirmation view in front of this page, or null.
Ref<NewConfirmView> QuestionOf(Moment moment, std::string_view page) {
    const Ref<EUIBaseView> open = moment.scene.Need<EUIViewManager>().GetTopPanel();
    return open && open->Key == page ? ScreenAs<NewConfirmView>(moment.front) : Ref<NewConfirmView>();
}
GuidePointer Confirm(MenuGuideKey key, std::function<Ref<Object>(Moment)> find) {
    return {.key = key, .screen = "new_confirm_view_external", .find = std::move(find), .hasSpotlight = false};
}

bool CanClaimAchievement(Moment moment) {
    return moment.player.Need<AchievementManager>().GetCanReceiveRewardCount() > 0;
}
bool CanClaimLevelReward(Moment moment) { return moment.player.Need<LevelRewards>().HasUserLevelReward(); }
bool CanRaiseCard(Moment moment) {
    const auto& cards = moment.player.Need<UserCardManager>();
    return std::ranges::any_of(moment.player.Need<GamePaymentManager>().CardList(),
                               [&](const UserCardItemData& card) { return cards.CanUpgrade(card); });
}

// A goal that is reached once the page is closed. Not shown while `isAnythingLeft` returns true.
GuideGoal Leave(MenuGuideKey key, std::string_view page, std::string_view path, bool (*isAnythingLeft)(Moment) = {},
                bool hasSpotlight = true) {
    const auto hasLeft = [=](Moment moment) {
        const Ref<EUIBaseView> open = moment.scene.Need<EUIViewManager>().GetTopPanel();
        if (!open || open->Key != page) return GoalState::Reached;
        return LaterUnless(!isAnythingLeft || !isAnythingLeft(moment));
    };
    return {.key = key, .state = hasLeft, .way = {{key, page, path, {}, hasSpotlight}}};
}

GuideGoal ClaimAchievement(MenuGuideKey key, MenuGuideKey enter, int wins = 0) {
    const auto first = [](Moment moment) {
        const auto item = moment.Front<UserAchievementPanel>().FirstClaimable(moment.mayScroll);
        return item ? ObjectOf(item->TaskButton) : Ref<Object>();
    };
    return {.key = key,
            .state = [](Moment moment) { return LaterUnless(CanClaimAchievement(moment)); },
            .way = {{enter, "", "signs/achievements"}, {key, "achievement_panel", "", first}},
            .wins = wins};
}

GuideGoal ClaimLevelReward(MenuGuideKey key, MenuGuideKey enter) {
    const auto first = [](Moment moment) {
        const auto item = moment.Front<UserLevelPanel>().FirstClaimable(moment.mayScroll);
        return item ? Ref<Object>(item->ClaimBtn().GetObject()) : Ref<Object>();
    };
    return {.key = key,
            .state = [](Moment moment) { return LaterUnless(CanClaimLevelReward(moment)); },
            .way = {{enter, "", "main/profile/levels"}, {key, "user_level_panel", "", first}}};
}

GuideGoal RaiseCard(MenuGuideKey select, MenuGuideKey upgrade, MenuGuideKey confirm) {
    const auto first = [](Moment moment) {
        return ObjectOf(moment.Front<PresetEditPanel>().FindUpgradableCardItem(moment.mayScroll));
    };
    // Ignores the question whether to buy a leader. Its Buffer is 0.
    const auto answer = [](Moment moment) {
        const auto question = QuestionOf(moment, "preset_edit_panel");
        return question && question->Buffer != 0 ? ObjectOf(question->ConfirmBtn) : Ref<Object>();
    };
    return {.key = confirm,
            .state = [](Moment moment) { return LaterUnless(CanRaiseCard(moment)); },
            .way = {{MenuGuideKey::PresetBtn, "", "signs/cards"},
                    {select, "preset_edit_panel", "", first},
                    {upgrade, "preset_card_selected_view", "ButtonUpgrade"},
                    Confirm(confirm, answer)}};
}

GoalState HasTakenTheFreeOffer(Moment moment) {
    return ReachedIf(!moment.player.Need<Store>().HasFreeDailyStoreItem());
}
Ref<Object> FreeOffer(Moment moment) {
    for (const Ref<MallItem>& item : moment.Front<MallPanel>().GetMallItems()) {
        const auto& offer = item->GetDailyStoreItem();
        if (offer && offer->Price < 1) return ObjectOf(item->CoverBtn);
    }
    return {};
}

Ref<Object> AnswerForTheFreeOffer(Moment moment) {
    const auto question = QuestionOf(moment, "mall_panel");
    const auto isAskedFor = [&](const UserDailyStoreItem& offer) {
        return question && offer.Price < 1 && offer.ItemId == question->Buffer;
    };
    const bool isFree = std::ranges::any_of(moment.player.Need<Store>().GetDailyStoreList(), isAskedFor);
    return isFree ? ObjectOf(question->ConfirmBtn) : Ref<Object>();
}

GoalState HasSeenTheGiftsOfADay(Moment moment) {
    return ReachedIf(moment.Count(Key::LAST_OPENED_ATTENDANCE_DAY_OF_WEEK, -1) >= 0);
}
void ShowTheGiftsOfTheDay(Moment moment) {
    moment.scene.Need<EUIViewManager>().ShowUIPanel<EUIBaseView>("attendance_panel");
}

// --- New levels of a difficulty

void TellOfNewLayer(Moment moment, int difficulty, int level) {
    const std::string title = moment.scene.Need<Localization>().GetDifficultyTitleByDifficulty(difficulty);
    ShowFunctionUnlockedPanel(moment.scene, "new_layer", {title, fmt::format("{}", level + 1)});
}

std::pair<int, int> HighestLayer(Moment moment) {
    const auto& difficulties = moment.player.Need<DifficultyManager>();
    const int difficulty = difficulties.GetCurrentMaxDifficulty();
    return {difficulty, difficulties.GetDifficultyLevel(difficulty)};
}

// Announces a new level, unless the player is beyond it.
GuideGoal NewLayer(MenuGuideKey key, int difficulty, int level) {
    const std::pair layer(difficulty, level);
    return {.key = key,
            .state =
                [layer](Moment moment) {
                    const std::pair highest = HighestLayer(moment);
                    return highest > layer ? GoalState::Reached : LaterUnless(highest == layer);
                },
            .act = [=](Moment moment) { TellOfNewLayer(moment, difficulty, level); }};
}

// Returns Open if UnlockNewLayer2 is done and the player's highest level has not been announced yet.
GoalState HasNewLayer(Moment moment) {
    constexpr int FirstOfSecondDifficulty = 100;
    const auto [difficulty, level] = HighestLayer(moment);
    return LaterUnless(moment.Marked(MenuGuideKey::UnlockNewLayer2) > 0 &&
                       difficulty * 100 + level >
                           moment.Marked(MenuGuideKey::LastGuideNewLayer, FirstOfSecondDifficulty));
}
void TellOfHighestLayer(Moment moment) {
    const auto [difficulty, level] = HighestLayer(moment);
    moment.Mark(MenuGuideKey::LastGuideNewLayer, difficulty * 100 + level);
    TellOfNewLayer(moment, difficulty, level);
}

}  // namespace

std::vector<GuideGoal> MenuGuideCourse() {
    using enum MenuGuideKey;
    return {
        Leave(ClickStoryMapReturn, "story_map_panel", "close"),
        {.key = ClickConfirmStartGame,
         .state = HasPlayed,
         .way = {{ClickFreeMap, "", "main/start"},
                 {.key = ClickStartGame,
                  .screen = "game_mode_selection_panel",
                  .find = StartOfTown,
                  .hasSpotlight = false},  // No spotlight: the player may prefer another game mode.
                 {ClickConfirmStartGame, "change_hero_view", "ConfirmBtn"}},
         .untilReached = true},
        {.key = FailedGameWords, .state = HasLost, .act = OfferAnotherTry},

        {.key = UnlockBox,
         .state = HasUnlockedTheBox,
         .way = {{OpenBoxPanel, "", "", SlotOfTheBox}, {UnlockBox, "treasure_box_detail_view", "", UnlockButton}},
         .wins = 1,
         .untilReached = true},
        {.key = OpenBox, .state = HasOpenedTheBox, .way = {{OpenBox, "", "", SlotOfTheReadyBox}}, .untilReached = true},

        OpenPage(FunctionUnlockAchievement, FunctionUnlockKey::Achievement),
        ClaimAchievement(ClaimAchievement1, ClickAchievement1),
        ClaimAchievement(ClaimAchievement2, ClickAchievement1),
        Leave(BackToMainPageFromAchievement1, "achievement_panel", "/signs/home", CanClaimAchievement),
        ClaimLevelReward(ClaimUserLevelReward1, EnterUserLevelPage1),
        ClaimLevelReward(ClaimUserLevelReward2, EnterUserLevelPage1),
        Leave(BackFromUserLevelPage1, "user_level_panel", "close", CanClaimLevelReward),

        OpenPage(FunctionUnlockPreset, FunctionUnlockKey::Preset),
        RaiseCard(SelectCard1, UpgradeCard1, ConfirmUpgradeCard1),
        RaiseCard(SelectCard2, UpgradeCard2, ConfirmUpgradeCard2),
        Leave(BackToMainPageFromPreset, "preset_edit_panel", "/signs/home", CanRaiseCard),

        NewLayer(UnlockNewLayer1, 0, 1),
        {.key = StartSecondGame,
         .state = HasPlayedAgain,
         .way = {{.key = StartSecondGame, .path = "main/start", .hasSpotlight = false}}},

        ClaimAchievement(ClaimAchievement3, ClickAchievement2, 2),
        ClaimAchievement(ClaimAchievement4, ClickAchievement2),
        Leave(BackToMainPageFromAchievement2, "achievement_panel", "/signs/home", CanClaimAchievement),
        ClaimLevelReward(ClaimUserLevelReward3, EnterUserLevelPage2),
        ClaimLevelReward(ClaimUserLevelReward4, EnterUserLevelPage2),
        Leave(BackFromUserLevelPage2, "user_level_panel", "close", CanClaimLevelReward),

        OpenPage(FunctionUnlockMall, FunctionUnlockKey::Mall),
        {.key = ConfirmClaimMallReward,
         .state = HasTakenTheFreeOffer,
         .way = {{ClickMall, "", "signs/mall"},
                 {ClaimMallReward, "mall_panel", "", FreeOffer},
                 Confirm(ConfirmClaimMallReward, AnswerForTheFreeOffer)}},
        Leave(BackFromMall, "mall_panel", "/signs/home", {}, false),  // No spotlight: the player may shop first.

        {.key = TakeAttendance, .state = HasSeenTheGiftsOfADay, .act = ShowTheGiftsOfTheDay},
        NewLayer(UnlockNewLayer2, 1, 0),
        {.key = LastGuideNewLayer, .state = HasNewLayer, .act = TellOfHighestLayer, .untilReached = true},
    };
}
