/*
 * Fills the player screens: naming, signature, head icon, profile, game history, ranking, division
 * changes and rank rewards. Most samples aim at hard cases, such as the widest name, scripts of
 * several directions, very large numbers or no data at all. The profile samples build on each
 * other: one function shows the profile, and the history samples call it and then press the second
 * tab. Where the signed-in player's profile is used, it is looked up as optional.
 */
#include <fmt/format.h>

#include "engine/motion/tweens.h"
#include "meta/screens/players/change_views.h"
#include "meta/screens/players/division_info_changed_panel.h"
#include "meta/screens/players/naming_view.h"
#include "meta/screens/players/rank_reward_panel.h"
#include "meta/screens/players/ui_user_rank_panel.h"
#include "meta/screens/players/user_info_view.h"
#include "online/player/players/player_profile.h"
#include "screen_sheet/samples/sample_lists.h"
#include "sim/core/match_setup.h"
#include "sim/data/localization.h"
#include "sim/data/rows/account_rows.h"
#include "sim/data/tables/configurator.h"

namespace {

void FillName(Object& view) { view.GetWithin<InputField>()->SetText(WidestName); }
void FillSignature(Object& view) {
    // The sentence has 40 characters, so five copies reach exactly 200 and the loop ends there.
    std::string signature;
    while (signature.size() < 200) signature += "Builds by day, holds the wall by night. ";
    view.GetWithin<InputField>()->SetText(signature);
}

// Clicks two heads in turn, so the second click has to take over from the first choice. The view
// needs at least six heads.
void ChooseHead(Object& view) {
    for (const Ref<Object> heads = view.FindWithin("heads"); const int head : {1, 5})
        heads->Child(head)->Get<PlayerIconSelectTab>()->OnClickTab();
}

// Makes twenty past games, newest first, that cycle through four map types and mix wins, losses
// and difficulties.
std::vector<UserHistory> SampleGames() {
    // The details of a game are kept as JSON text. This one fills all three lists: soldiers,
    // towers and resources.
    constexpr const char* Full =
        R"({"soldiers": [{"key": "harpooner", "level": 2}, {"key": "heron_archer", "level": 1}, {"key": "oak_warden", "level": 0},
            {"key": "reaper", "level": 2}, {"key": "spore_picker", "level": 1}, {"key": "kettle_thrower", "level": 0}],
            "towers": [{"key": "arrow_tower", "level": 2}, {"key": "lightning_rod", "level": 1}, {"key": "beacon", "level": 0},
            {"key": "storm_bell", "level": 1}, {"key": "caltrop_0", "level": 0}, {"key": "powder_keg", "level": 0}],
            "resourceAccuList": [{"key": "food", "count": 18240}, {"key": "wood", "count": 9615}, {"key": "stone", "count": 4120},
            {"key": "ink", "count": 310}, {"key": "iron", "count": 875}]})";
    constexpr const char* Buffs =
        R"({"buffs": [{"id": 1, "target": ""}, {"id": 2, "target": ""}, {"id": 4, "target": ""}]})";
    std::vector<UserHistory> games;
    for (int number = 0; number < 20; ++number) {
        const int type = number % 4;
        const bool isEndless = GameMapType(type) == GameMapType::EndlessMap;
        // Each game is 50'000 seconds older than the one before. Game 14, for example, is a win of
        // type 2 with difficulty 20'004: 14 % 3 gives 2 times 10'000, and 14 % 10 adds 4.
        games.push_back({.Timestamp = 1'900'000'000 - number * 50'000,
                         .GameTime = 1760.0f + float(number) * 211,
                         .MapType = type,
                         .Win = number % 3 != 1,
                         .KillCount = 2210 + 97 * number,
                         .MapUnlockRatio = 0.62f,
                         .Exp = 460,
                         .Score = 12'400 + 310 * number,
                         .Difficulty = number % 3 * 10'000 + number % 10,
                         .DynamicInfo = isEndless     ? Buffs
                                        : number == 1 ? ""
                                                      : Full});
    }
    return games;
}

// Takes the same twenty games and replaces their numbers with very wide ones, to show whether the
// rows still have room.
std::vector<UserHistory> LongestGames() {
    std::vector<UserHistory> games = SampleGames();
    std::string helps;
    // Thirty entries with ids 0 to 18 and then 0 to 10 again. Every entry but the first starts
    // with a comma, which keeps the joined list valid JSON. Doubled braces are how fmt writes a
    // single one.
    for (int help = 0; help < 30; ++help)
        helps += fmt::format(R"({}{{"id": {}, "target": ""}})", help == 0 ? "" : ",", help % 19);
    for (UserHistory& game : games) {
        // Read as seconds, this is 9:59:59, the longest time with a one-digit hour.
        game.GameTime = 35'999;
        game.KillCount = 9'876'543;
        game.MapUnlockRatio = 1;
        game.Exp = 98'765;
        game.Score = 98'765'432;
        game.Difficulty = 3 * 10'000 + 99;
        if (GameMapType(game.MapType) == GameMapType::EndlessMap) {
            game.DynamicInfo = fmt::format(R"({{"buffs": [{}]}})", helps);
            // The twenty games span 950'000 seconds, so this step lifts even the oldest endless
            // game above the newest other one.
            game.Timestamp += 1'000'000;  // Newer than all other games, so endless runs are listed first.
        }
        // Puts "999" in front of every resource count, so 18240 becomes 99918240. The 9 is the
        // length of the searched text, quotes, colon and space included. Texts without counts,
        // such as the buffs or an empty one, end the loop at once.
        for (size_t at = game.DynamicInfo.find("\"count\": "); at != std::string::npos;
             at = game.DynamicInfo.find("\"count\": ", at + 1))
            game.DynamicInfo.insert(at + 9, "999");
    }
    return games;
}

// Shows the player's own profile at the highest level of the level table, which must have rows,
// with wide numbers around it.
void ShowLongestProfile(Object& view) {
    const auto* profile = view.GetScope().Find<PlayerProfile>();
    const int level = view.GetScope().Need<Configurator>().Get<UserLevelConfig>().Rows().back().level;
    UserInfoOverall own = {profile ? profile->User() : std::nullopt, level, 98'765, 6, 9'999, 98'765, 98'765};
    // Without a profile or a user in it there is nothing to attach the games to, and the view is
    // shown without user info.
    if (own.UserInfo) own.UserInfo->Histories = LongestGames();
    view.Get<UserInfoView>()->Show(own, profile);
}

// Shows the filled profile first and then raises the click of the second tab, so the history opens
// the same way as by hand.
void ShowLongestGames(Object& view) {
    ShowLongestProfile(view);
    view.FindWithin("tabs")->Child(1)->Get<Button>()->onClick.Raise();
}

// The everyday counterpart of ShowLongestProfile, with modest numbers and the unchanged sample
// games.
void ShowOwnProfile(Object& view) {
    const auto* profile = view.GetScope().Find<PlayerProfile>();
    UserInfoOverall own = {profile ? profile->User() : std::nullopt, 12, 180, 4, 2, 40, 8};
    if (own.UserInfo) own.UserInfo->Histories = SampleGames();
    view.Get<UserInfoView>()->Show(own, profile);
}

// Shows another player with the widest name and a 200-character signature. No games are set here,
// and ShowNoGames relies on that for its empty history.
void ShowStranger(Object& view) {
    std::string signature;
    while (signature.size() < 200) signature += "Builds by day, holds the wall by night. ";
    view.Get<UserInfoView>()->Show({UserInfo{12, WidestName, signature, 5}, 0, 0, 1}, false);
}

void ShowGames(Object& view) {
    ShowOwnProfile(view);
    view.FindWithin("tabs")->Child(1)->Get<Button>()->onClick.Raise();
}

void ShowNoGames(Object& view) {
    ShowStranger(view);
    view.FindWithin("tabs")->Child(1)->Get<Button>()->onClick.Raise();
}

// Fills the ranking with fifty players whose names repeat every eight places. They mix emoji,
// Chinese, Thai and Devanagari with Arabic and Hebrew, which run from right to left.
void ShowRanks(Object& panel) {
    constexpr const char* Names[] = {"Ann 🇩🇪", WidestName, "七个汉字的名", "Old Tom",
                                     "สมชาย",  "राजेश",     "محمد",         "דוד (Dan)"};
    std::vector<UserRankResponseUnit> users;
    for (int place = 0; place < 50; ++place) {
        // The fourth place gets id 7, the sample player of the room samples, so a player can find
        // their own row. The others get 100 plus their place and can't collide with it.
        const UserInfo user = {place == 3 ? 7 : 100 + place, Names[place % 8], {}, place % 8};
        // Scores fall by 430 per place, from 98'765'432 down to 98'744'362, so the list is already
        // in order.
        users.push_back({user, 98'765'432 - 430 * place, 0, place % 3 != 2});
    }
    panel.Get<UIUserRankPanel>()->SetRankList(0, users);
    // The panel's own function words the fifteen hours, so the label reads like the real one.
    panel.FindWithin("left_time")
        ->Get<Label>()
        ->SetText(UIUserRankPanel::DescribeLeftTime(panel.GetScope().Need<Localization>(), 15 * 3600));
}

// `Gained` may be negative, which gives the sample of a loss.
template <int Gained>
void ShowDivisionChange(Object& panel) {
    panel.Get<DivisionInfoChangedPanel>()->Init(Gained, {});
    // Brings the animation to its end after Init, so the sample shows the settled panel and not a
    // moment of the movement.
    panel.GetScope().Need<Tweens>().Complete(*panel.Get<UIAnimation>());
}

// Each reward holds a list of item ids and a list of counts that belong together by position. The
// division reward is thus 1000 of item 1, 50 of item 0 and one of item 16. Both lists need the
// same length.
void ShowRankRewards(Object& panel) {
    panel.Get<RankRewardPanel>()->Init({.HaveReward = true,
                                        .LastDivisionRank = 0,
                                        .LastEndlessRank = 11,
                                        .RankReward = GeneralReward{{1, 0}, {500, 20}},
                                        .DivisionReward = GeneralReward{{1, 0, 16}, {1000, 50, 1}},
                                        .EndlessReward = GeneralReward{{1}, {300}}});
}

// Sets only the endless rank and its reward; the other fields keep their defaults.
void ShowOneRankReward(Object& panel) {
    panel.Get<RankRewardPanel>()->Init({.LastEndlessRank = 2, .EndlessReward = GeneralReward{{1, 0}, {300, 5}}});
}

}  // namespace

// The ":odd" name is made of markup and an emoji, which shows how the input field treats text that
// looks like tags.
SampleList PlayersSamples() {
    return {
        {"naming_view", [](Object& view) { view.GetWithin<InputField>()->SetText("Founder4711"); }},
        {"naming_view:wide", FillName},
        {"change_name_view:odd", [](Object& view) { view.GetWithin<InputField>()->SetText("<b>🙂</b>"); }},
        {"change_signature_view:long", FillSignature},
        {"change_icon_view:chosen", ChooseHead},
        {"division_info_changed_panel", ShowDivisionChange<35>},
        {"division_info_changed_panel:lost", ShowDivisionChange<-12>},
        {"rank_reward_panel", ShowRankRewards},
        {"rank_reward_panel:one", ShowOneRankReward},
        {"rank_scroll_view:empty", [](Object& panel) { panel.Get<UIUserRankPanel>()->SetRankList(0, {}); }},
        {"rank_scroll_view:full", ShowRanks},
        {"user_info_view", ShowOwnProfile},
        {"user_info_view:history", ShowGames},
        {"user_info_view:long", ShowLongestProfile},
        {"user_info_view:long_history", ShowLongestGames},
        {"user_info_view:no_history", ShowNoGames},
        {"user_info_view:other", ShowStranger},
    };
}
