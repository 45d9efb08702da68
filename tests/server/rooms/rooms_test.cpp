#include "server/rooms/rooms.h"

#include <gmock/gmock.h>

#include <set>

#include "online/backend/match_rules.h"
#include "server/calls/refusal.h"

namespace rooms_test {

using enum ErrorKind;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::SizeIs;

struct ScriptedMatch : RunningMatch {
    explicit ScriptedMatch(const RoomInfo& room) : room(room) {}
    const RoomInfo& Room() const override { return room; }
    void Leave(int64_t player) override { left.insert(player); }
    bool HasLeft(int64_t player) const override { return left.contains(player); }
    bool Excuse(int64_t player) override { return absent.contains(player); }
    bool IsLost(int64_t player) const override { return lost.contains(player); }
    std::optional<int> FellAt(int64_t player) const override {
        const auto fall = fallen.find(player);
        return fall == fallen.end() ? std::nullopt : std::optional(fall->second);
    }
    int NewestFrame() const override { return newestFrame; }
    bool IsOver() const override { return isOver; }
    void Keep(const MatchEvent& event) override { kept.push_back(event); }

    const RoomInfo room;
    std::set<int64_t> lost, left;
    std::set<int64_t> absent;       // Players who never joined the match.
    std::map<int64_t, int> fallen;  // The frame in which a headquarters fell, by player.
    int newestFrame = 600;
    bool isOver = false;
    std::vector<MatchEvent> kept;
};

// Uses empty `rules`, and the same game program, where a test names none.
struct RoomsOfOneVersion : Rooms {
    using Rooms::Rooms;
    int64_t Create(const PlayerInfo& owner, bool isFindable, const std::string& rules = "",
                   const std::string& game = "") {
        return Rooms::Create(owner, isFindable, rules, game);
    }
    RoomInfo Join(const PlayerInfo& player, int64_t room, const std::string& rules = "", const std::string& game = "") {
        return Rooms::Join(player, room, rules, game);
    }
    int CountOpenFor(int64_t player) { return Rooms::CountOpenFor(player, ""); }
    RoomInfo FindOpenFor(int64_t player) { return Rooms::FindOpenFor(player, ""); }
    using Rooms::Find;
    RoomInfo Find(int64_t player, int64_t room, const std::string& rules = "", const std::string& game = "") {
        return Rooms::Find(player, room, rules, game);
    }
    void Wait(const PlayerInfo& player, const std::string& rules = "", const std::string& game = "") {
        Rooms::Wait(player, rules, game);
    }
    bool StopWaiting(int64_t player, const std::string& game = "") { return Rooms::StopWaiting(player, game); }
    CheckMatchedResult CheckMatched(int64_t player, const DescribePlayer& describe, const std::string& game = "") {
        return Rooms::CheckMatched(player, game, describe);
    }
    std::vector<MatchedPlayerInfo> EnterMatch(int64_t player, const std::string& game = "",
                                              const std::string& rules = "") {
        return Rooms::EnterMatch(player, game, rules);
    }
};

// Rooms without a network, and with scripted matches.
struct RoomsOfNumbers : testing::Test {
    template <typename Act>
    static ErrorKind Outcome(Act act) {
        try {
            act();
            return SUCCESS;
        } catch (const Refusal& refusal) {
            return ErrorKind(refusal.error);
        }
    }

    void Wait(std::chrono::seconds seconds) { time.Advance(double(seconds.count())); }

    static MatchedPlayerInfo Describe(int64_t player) { return {.PlayerId = player}; }
    static std::vector<int64_t> MembersOf(const RoomInfo& room) {
        std::vector<int64_t> members;
        for (const PlayerInfo& member : room.PlayerList) members.push_back(member.PlayerId);
        return members;
    }

    ScriptedMatch& BeginBattle(int players) {
        for (int64_t player = 1; player <= players; ++player) rooms.Wait({player});
        Wait(std::chrono::seconds(SecondsForFriends));
        rooms.CheckMatched(1, Describe);
        return *matches.back();
    }

    // The players in the order of their places. -1 is a place that is not decided yet.
    std::vector<int64_t> Ranking() const {
        std::vector<int64_t> ranking;
        for (const BattlePlace& place : rooms.UnbookedPlaces()) {
            ranking.resize(size_t(place.players), -1);
            EXPECT_EQ(std::exchange(ranking.at(size_t(place.place)), place.playerId), -1) << "given twice";
        }
        return ranking;
    }

    ManualTime time;
    std::map<int64_t, uint32_t> hosts;  // By player. All others share one address.
    std::vector<std::shared_ptr<ScriptedMatch>> matches;
    ManualWallClock calendar;
    RoomsOfOneVersion rooms{time, calendar,
                            [this](const MatchBeginning& beginning) {
                                return matches.emplace_back(std::make_shared<ScriptedMatch>(beginning.room));
                            },
                            [this](int64_t player) { return hosts[player]; }, 1'000};
};

using Lobbies = RoomsOfNumbers;
using Battles = RoomsOfNumbers;

TEST_F(Lobbies, AreFoundJoinedAndStartedByThoseWhoMay) {
    rooms.Create({1}, true);
    rooms.Create({9}, false);
    EXPECT_EQ(rooms.CountOpenFor(2), 1);
    EXPECT_EQ(rooms.CountOpenFor(1), 0) << "it is hers";
    EXPECT_EQ(rooms.FindOpenFor(2).RoomId, 1);
    EXPECT_NEAR(double(rooms.Find(1).PlayerList[0].LastCheckTime), double(calendar.UtcNow().UnixSeconds()), 60);
    EXPECT_EQ(Outcome([&] { rooms.Start(1, Describe); }), PLAYER_MATCHED_INFO_NOT_FOUND) << "alone";
    for (const int64_t player : {2, 3, 4}) EXPECT_EQ(rooms.Join({player}, 1).RoomId, 1);
    EXPECT_THAT(MembersOf(rooms.Join({3}, 1)), ElementsAre(1, 2, 3, 4)) << "he was there already";
    EXPECT_EQ(Outcome([&] { rooms.Join({5}, 1); }), ROOM_FULL);
    EXPECT_EQ(Outcome([&] { rooms.FindOpenFor(5); }), NO_ROOM);

    EXPECT_EQ(Outcome([&] { rooms.Start(2, Describe); }), NOT_ROOM_OWNER);
    EXPECT_EQ(Outcome([&] { rooms.ChangeDifficulty(2, 1, 0); }), NOT_ROOM_OWNER);
    EXPECT_EQ(Outcome([&] { rooms.Start(5, Describe); }), NO_ROOM);
    EXPECT_EQ(Outcome([&] { rooms.Find(9, 1); }), NO_ROOM) << "another room's member";
    EXPECT_EQ(Outcome([&] { rooms.ChangeHero(9, 1, 2); }), NO_ROOM);
    EXPECT_EQ(Outcome([&] { rooms.EnterMatch(1); }), PLAYER_MATCHED_INFO_NOT_FOUND);

    rooms.Start(1, Describe);
    EXPECT_TRUE(rooms.Find(4, 1).Gaming);
    EXPECT_THAT(rooms.EnterMatch(4), SizeIs(4));
    EXPECT_EQ(Outcome([&] { rooms.Start(1, Describe); }), ROOM_IN_GAMING);
    EXPECT_EQ(Outcome([&] { rooms.Join({5}, 1); }), ROOM_IN_GAMING);
    EXPECT_EQ(Outcome([&] { rooms.ChangeHero(2, 1, 2); }), ROOM_IN_GAMING);
    EXPECT_THAT(matches, SizeIs(1));
}

TEST_F(Lobbies, TellADeviceThatItsPlayerWasThereBeforeHeHasGoneElsewhere) {
    rooms.Create({1}, true);
    rooms.Join({2}, 1);
    rooms.Start(1, Describe);
    const auto answers = [&](const char* device) {
        std::vector<bool> heard;
        while (heard.size() < 4) heard.push_back(rooms.PlaysOn(1, 1, device));
        return heard;
    };
    for (const char* device : {"phone", "desk", "tablet"}) rooms.EnterMatch(1, device);
    for (const char* device : {"phone", "desk"}) EXPECT_THAT(answers(device), ElementsAre(true, false, false, false));
    EXPECT_THAT(answers("tablet"), ElementsAre(true, true, true, true));
    rooms.EnterMatch(1, "phone");
    EXPECT_THAT(answers("phone"), ElementsAre(true, true, true, true));
    EXPECT_THAT(answers("tablet"), ElementsAre(false, false, false, false));
}

// Both players have forgotten to leave the room on their desktops. A match would begin on these, too.
TEST_F(Lobbies, HaveAPlayerOnlyOnTheDeviceWithWhichHeHasComeLast) {
    for (const char* device : {"desktop", "laptop"}) {
        rooms.Create({1}, true, "", device);
        rooms.Join({2}, 1, "", "desktop");
    }
    rooms.Join({2}, 1, "", "laptop");
    for (const bool hasBegun : {false, true}) {
        if (hasBegun) rooms.Start(1, Describe);
        for (const int64_t player : {1, 2}) {
            EXPECT_EQ(Outcome([&] { rooms.Find(player, 1, "", "desktop"); }), NO_ROOM);
            EXPECT_EQ(rooms.Find(player, 1, "", "laptop").Gaming, hasBegun);
        }
    }
}

TEST_F(Lobbies, TakeARestartedGameBack) {
    rooms.Create({1}, true, "", "game");
    EXPECT_EQ(Outcome([&] { rooms.Find(1, 1, "", "restarted"); }), NO_ROOM) << "the last one was there just now";
    Wait(std::chrono::seconds(3));
    EXPECT_EQ(Outcome([&] { rooms.FindToRejoin(1); }), NO_ROOM) << "a game with an unsent result asks this first";
    EXPECT_EQ(rooms.Find(1, 1, "", "restarted").RoomId, 1);
    EXPECT_EQ(Outcome([&] { rooms.Find(1, 1, "", "game"); }), NO_ROOM);
}

// Player 2's laptop fell asleep in the room just before the match began. He went back into it with his desktop.
TEST_F(Lobbies, DoNotLetASleepingDeviceTakeTheMatchBack) {
    rooms.Create({1}, true);
    rooms.Join({2}, 1, "", "laptop");
    rooms.Start(1, Describe);
    rooms.EnterMatch(2, "desktop");
    EXPECT_EQ(Outcome([&] { rooms.Find(2, 1, "", "laptop"); }), NO_ROOM);
    EXPECT_TRUE(rooms.Find(2, 1, "", "desktop").Gaming);
}

// A player's result names his match by its start time, so two of his matches must not have the same one.
TEST_F(Lobbies, EachMatchOfAPlayerHasAStartOfItsOwn) {
    const auto secondsAheadIn = [this](int64_t owner, int64_t guest) {
        rooms.Create({owner}, true);
        rooms.Join({guest}, owner);
        rooms.Start(owner, Describe);
        EXPECT_EQ(StartOf(rooms.Find(owner)), StartOf(rooms.Find(guest)));
        return StartOf(rooms.Find(owner)) - calendar.UtcNow().UnixSeconds();
    };
    for (const int64_t expected : {0, 1, 2}) EXPECT_EQ(secondsAheadIn(1, 2 + expected), expected);
    EXPECT_EQ(secondsAheadIn(5, 4), 3) << "player 4 was in the last one";
    EXPECT_EQ(secondsAheadIn(8, 9), 0) << "strangers";
    const PlayerInfo restarted{.PlayerId = 9, .LastCheckTime = calendar.UtcNow().UnixSeconds() + 5};
    rooms.TakeUp({std::make_shared<ScriptedMatch>(RoomInfo{.PlayerList = {restarted}, .RoomId = 9})});
    EXPECT_EQ(secondsAheadIn(8, 9), 6) << "the server was restarted";
    calendar.Advance(-std::chrono::minutes(10));
    EXPECT_EQ(secondsAheadIn(1, 2), 603);
    int64_t farthest = 0;
    for (int match = 0; match < 5000; ++match) farthest = std::max(farthest, secondsAheadIn(1, 2));
    EXPECT_LT(farthest, 4000) << "games expect a start near their own time";
    calendar.Advance(-std::chrono::hours(24));
    EXPECT_EQ(secondsAheadIn(1, 2), 0);
}

// A restarted server reads the whole journal, and each visit is a line there.
TEST_F(Lobbies, AMatchKeepsFewVisitsOfAPlayerWhoEntersItWithoutEnd) {
    rooms.Create({1}, true);
    rooms.Join({2}, 1);
    rooms.Start(1, Describe);
    for (int game = 0; game <= 1000; ++game) rooms.EnterMatch(1, std::to_string(game));
    EXPECT_LE(matches[0]->kept.size(), 100u);
    for (int answer = 0; answer < 4; ++answer) EXPECT_TRUE(rooms.PlaysOn(1, 1, "1000"));
}

TEST_F(Lobbies, TakeAPlayerBackIntoTheLastOfHisMatches) {
    const auto older = std::make_shared<ScriptedMatch>(RoomInfo{.PlayerList = {{1}, {2}}, .RoomId = 1});
    const auto newer = std::make_shared<ScriptedMatch>(RoomInfo{.PlayerList = {{1}, {3}}, .RoomId = 3});
    for (const auto& match : {older, newer}) rooms.TakeUp({match});
    EXPECT_EQ(rooms.FindToRejoin(1).RoomId, 3);
    EXPECT_THAT(older->left, ElementsAre(1));
}

TEST_F(Lobbies, EndWithTheirOwnerButAMatchDoesNot) {
    rooms.Create({1}, true);
    rooms.Join({2}, 1);
    rooms.Create({1}, true);  // This ends the first room, so player 2 has no room.
    EXPECT_EQ(Outcome([&] { rooms.Find(2, 1); }), NO_ROOM);

    rooms.Join({2}, 1);
    rooms.Join({3}, 1);
    rooms.Exit(3, 1);
    EXPECT_THAT(MembersOf(rooms.Find(1)), ElementsAre(1, 2));
    rooms.Start(1, Describe);
    rooms.Exit(1, 1);
    EXPECT_THAT(matches[0]->left, ElementsAre(1));
    EXPECT_THAT(MembersOf(rooms.FindToRejoin(2)), ElementsAre(1, 2)) << "the map depends on it";
    EXPECT_EQ(Outcome([&] { rooms.FindToRejoin(1); }), NO_ROOM);
    EXPECT_EQ(Outcome([&] { rooms.Join({2}, 1); }), ROOM_IN_GAMING) << "he may go back to it by its number";
    EXPECT_EQ(Outcome([&] { rooms.Join({4}, 1); }), NO_ROOM);
    EXPECT_THAT(rooms.LastTeamOf(1), ElementsAre(1, 2));

    // The new room has the same number as the match that is still running.
    rooms.Create({1}, true);
    rooms.Join({3}, 1);
    EXPECT_FALSE(rooms.Find(3, 1).Gaming);
    EXPECT_TRUE(rooms.Find(2, 1).Gaming);
    rooms.Start(1, Describe);
    matches[1]->isOver = true;
    Wait(std::chrono::seconds(1));
    EXPECT_EQ(Outcome([&] { rooms.FindToRejoin(3); }), NO_ROOM);
    EXPECT_TRUE(rooms.Find(2, 1).Gaming);
    EXPECT_THAT(rooms.LastTeamOf(3), ElementsAre(1, 3));
}

// The host begins the match while a guest, or the host himself, is leaving.
TEST_F(Lobbies, WhoeverLeavesAsTheMatchBeginsMayStillComeUntilHeGoesElsewhere) {
    for (const int64_t leaver : {1, 2}) {
        rooms.Create({1}, true);
        rooms.Join({2}, 1);
        rooms.Start(1, Describe);
        matches.back()->absent = {leaver};
        for (int asked = 0; asked < 2; ++asked) EXPECT_FALSE(rooms.Exit(leaver, 1)) << "the answer may be lost";
        EXPECT_THAT(matches.back()->left, IsEmpty());
        EXPECT_THAT(MembersOf(rooms.FindToRejoin(leaver)), ElementsAre(1, 2));
        EXPECT_THAT(rooms.EnterMatch(leaver), SizeIs(2));
        rooms.Create({leaver}, true);
        EXPECT_THAT(matches.back()->left, ElementsAre(leaver));
    }
}

TEST_F(Lobbies, AFailedJoinLeavesHimWhereHeIs) {
    rooms.Create({1}, true);
    rooms.Join({2}, 1);
    EXPECT_EQ(Outcome([&] { rooms.Join({2}, 77); }), NO_ROOM);
    EXPECT_EQ(rooms.Find(2).RoomId, 1);
    rooms.Wait({2});
    EXPECT_THAT(MembersOf(rooms.Find(1)), ElementsAre(1));
    EXPECT_EQ(Outcome([&] { rooms.Join({2}, 0); }), NO_ROOM) << "the queue has no number";
    EXPECT_EQ(rooms.Join({2}, 1).RoomId, 1);
    EXPECT_EQ(Outcome([&] { EXPECT_EQ(rooms.CheckMatched(2, Describe).WaitingCount, 0); }), NO_ROOM);
}

TEST_F(Lobbies, WhoFallsSilentIsOut) {
    rooms.Create({1}, true);
    rooms.Join({2}, 1);
    rooms.Wait({3});
    const auto waitWith = [&](int64_t player, int seconds) {
        for (int second = 0; second < seconds; ++second) {
            Wait(std::chrono::seconds(1));
            rooms.Find(player, 1);
        }
    };
    waitWith(1, 11);
    EXPECT_EQ(Outcome([&] { rooms.CheckMatched(3, Describe); }), NO_ROOM);
    EXPECT_THAT(MembersOf(rooms.Find(1)), ElementsAre(1, 2));
    waitWith(1, 20);
    EXPECT_THAT(MembersOf(rooms.Find(1)), ElementsAre(1));
    rooms.Join({2}, 1);
    waitWith(2, 30);
    Wait(std::chrono::seconds(1));
    EXPECT_EQ(Outcome([&] { rooms.Find(2); }), NO_ROOM) << "the owner is gone, and with him the room";
}

// As after the lid of his laptop was closed.
TEST_F(Lobbies, TakeASilentGuestBackIfHeAndHisSeatAreFree) {
    rooms.Create({1}, true);
    for (const int64_t player : {2, 3, 4}) rooms.Join({player}, 1);
    for (int second = 0; second < 40; ++second) {
        Wait(std::chrono::seconds(1));
        rooms.Find(1, 1);
    }
    rooms.Wait({3});
    for (const int64_t player : {5, 6, 7}) rooms.Join({player}, 1);
    EXPECT_EQ(Outcome([&] { rooms.Find(2, 1); }), NO_ROOM) << "his seat is taken";
    EXPECT_TRUE(rooms.Exit(4, 1));
    for (const int64_t player : {5, 6}) rooms.Exit(player, 1);
    EXPECT_THAT(MembersOf(rooms.Find(2, 1)), ElementsAre(1, 7, 2));
    EXPECT_EQ(Outcome([&] { rooms.Find(3, 1); }), NO_ROOM) << "he waits for a battle";
    rooms.Exit(2, 1);
    for (const int64_t leaver : {2, 4})
        EXPECT_EQ(Outcome([&] { rooms.Find(leaver, 1); }), NO_ROOM) << "a poll from before he left came late";
}

TEST_F(Lobbies, BeginTheirMatchWithoutASilentGuest) {
    rooms.Create({1}, true);
    for (const int64_t player : {2, 3}) rooms.Join({player}, 1);
    for (int second = 0; second < 40; ++second) {
        Wait(std::chrono::seconds(1));
        for (const int64_t player : {1, 2}) rooms.Find(player, 1);
    }
    rooms.Start(1, Describe);
    EXPECT_THAT(MembersOf(rooms.Find(1)), ElementsAre(1, 2));
    EXPECT_EQ(Outcome([&] { rooms.Find(3, 1); }), NO_ROOM);
    EXPECT_EQ(Outcome([&] { rooms.FindToRejoin(3); }), NO_ROOM);
}

TEST_F(Lobbies, OutlastAServerThatStoodStill) {
    rooms.Create({1}, true);
    rooms.Join({2}, 1);
    rooms.Join({3}, 1);
    Wait(std::chrono::minutes(10));
    EXPECT_THAT(MembersOf(rooms.Find(2, 1)), ElementsAre(1, 2, 3));
    for (int second = 0; second < 5; ++second) {
        for (const int64_t player : {1, 2}) rooms.Find(player, 1);
        Wait(std::chrono::seconds(1));
    }
    EXPECT_THAT(MembersOf(rooms.Find(1)), ElementsAre(1, 2)) << "the third is gone";
}

// After a minute without any calls, the server keeps a silent owner's room, but does not offer it to others.
TEST_F(Lobbies, AreNotOfferedWhileTheirOwnersAreGone) {
    rooms.Create({1}, true);
    for (int minute = 0; minute < 3; ++minute) {
        Wait(std::chrono::minutes(1));
        EXPECT_EQ(rooms.CountOpenFor(2), 0);
        EXPECT_EQ(Outcome([&] { rooms.FindOpenFor(2); }), NO_ROOM);
        EXPECT_EQ(Outcome([&] { rooms.Join({2}, 1); }), NO_ROOM);
    }
    EXPECT_THAT(MembersOf(rooms.Find(1, 1)), ElementsAre(1)) << "he has come back";
    EXPECT_EQ(rooms.CountOpenFor(2), 1);
}

// The player updates his game and returns with the new version.
TEST_F(Lobbies, TakeNobodyBackWithOtherRules) {
    rooms.Create({1}, false, "old");
    for (const int64_t player : {2, 3}) rooms.Join({player}, 1, "old");
    EXPECT_EQ(Outcome([&] { rooms.Join({3}, 1, "new"); }), OtherMatchRules) << "though he is still a member";
    EXPECT_EQ(Outcome([&] { rooms.Find(3, 1, "new"); }), NO_ROOM);
    EXPECT_EQ(Outcome([&] { rooms.Join({3}, 1, "new"); }), OtherMatchRules);
    EXPECT_THAT(MembersOf(rooms.Find(2, 1, "old")), ElementsAre(1, 2));

    rooms.Start(1, Describe);
    EXPECT_EQ(Outcome([&] { rooms.EnterMatch(2, "game", "new"); }), OtherMatchRules);
    EXPECT_EQ(rooms.FindToRejoin(2).RoomId, 1) << "with the old version he can go back";
    EXPECT_THAT(rooms.EnterMatch(2, "game", "old"), SizeIs(2));
}

TEST_F(Lobbies, ARealOneIsFoundAmongManyOfOneStranger) {
    rooms.Create({1}, true);
    hosts[1] = 1;
    for (int64_t account = 100; account < 195; ++account) rooms.Create({account}, true);
    int found = 0;
    for (int search = 0; search < 200; ++search) found += rooms.FindOpenFor(2).RoomId == 1;
    EXPECT_GT(found, 60);
}

// Players 11 to 13 are a stranger's accounts. They leave each battle at once, and wait again.
TEST_F(Battles, LeaveOnlyFreeSeatsToThoseWhoSpoilThem) {
    hosts = {{2, 9}, {11, 9}, {12, 9}, {13, 9}};  // Player 2 is a neighbour of his.
    const auto isInBattle = [this](int64_t player) {
        return rooms.CheckMatched(player, Describe).RoomInfo.has_value();
    };
    for (int battle = 0; battle < 3; ++battle) {
        for (const int64_t player : {11, 12, 13, 1}) rooms.Wait({player});
        EXPECT_EQ(isInBattle(1), battle < 2) << "they are not known at first";
        matches.back()->newestFrame = 10;
    }
    Wait(std::chrono::seconds(SecondsForFriends - 1));
    for (const int64_t player : {11, 12, 13, 1}) EXPECT_FALSE(isInBattle(player));
    rooms.Wait({2});
    Wait(std::chrono::seconds(SecondsForFriends));
    const std::optional<RoomInfo> battle = rooms.CheckMatched(2, Describe).RoomInfo;
    ASSERT_TRUE(battle);
    EXPECT_THAT(MembersOf(*battle), testing::IsSupersetOf({1, 2}));

    rooms.Wait({11});
    for (int64_t other = 21; !isInBattle(11); ++other) {
        ASSERT_LT(other, 21 + 60) << "others keep coming";
        rooms.Wait({other});
        Wait(std::chrono::seconds(1));
    }
}

TEST_F(Battles, MayBeLeftByWhoeverHasWonThem) {
    hosts = {{2, 9}, {3, 8}};
    for (int battle = 0; battle < 5; ++battle) {
        BeginBattle(3).newestFrame = 10;
        for (const int64_t player : {2, 3, 1}) rooms.Wait({player});
    }
    for (const int64_t player : {4, 5, 6}) rooms.Wait({player});
    EXPECT_TRUE(rooms.CheckMatched(1, Describe).RoomInfo) << "one of the first four";
}

// Whoever shares the first place has not won: a stranger's accounts could let their halls fall together.
TEST_F(Battles, AreNotWonByAccountsWhoseHallsFallTogether) {
    hosts = {{11, 9}, {12, 9}, {13, 9}};
    const auto begins = [this] {
        for (const int64_t player : {11, 12, 13, 1}) rooms.Wait({player});
        return rooms.CheckMatched(1, Describe).RoomInfo.has_value();
    };
    for (int battle = 0; battle < 2; ++battle) {
        ASSERT_TRUE(begins());
        matches.back()->newestFrame = 10;
        rooms.ReportLost(1, 1);
        matches.back()->fallen = {{11, 5}, {12, 5}, {13, 5}};
        rooms.ReportLost(11, 12);
    }
    EXPECT_FALSE(begins()) << "they left both battles early";
}

TEST_F(Battles, MayBeLeftIfAStrangersAccountsHaveFilledThem) {
    for (int64_t account = 10; account < 28; account += 3) {
        for (const int64_t player : {account, account + 1, account + 2}) {
            hosts[player] = 9;
            rooms.Wait({player});
        }
        rooms.Wait({1});
        ASSERT_TRUE(rooms.CheckMatched(1, Describe).RoomInfo);
        matches.back()->newestFrame = 10;
        rooms.ReportLost(1, 1);
    }
    for (int64_t player = 1; player <= 5; ++player) rooms.Wait({player});
    EXPECT_TRUE(rooms.CheckMatched(1, Describe).RoomInfo);
}

TEST_F(Battles, AreByOneVersionsRules) {
    for (const int64_t player : {1, 3}) rooms.Wait({player}, "old");
    for (const int64_t player : {2, 4, 5}) rooms.Wait({player}, "new");
    const CheckMatchedResult wait = rooms.CheckMatched(1, Describe);
    EXPECT_EQ(wait.WaitingCount, 2);
    EXPECT_EQ(wait.OtherVersionsWaiting, 3);
    Wait(std::chrono::seconds(SecondsForFriends));
    EXPECT_THAT(MembersOf(*rooms.CheckMatched(4, Describe).RoomInfo), ElementsAre(2, 4, 5));
    EXPECT_THAT(MembersOf(*rooms.CheckMatched(1, Describe).RoomInfo), ElementsAre(1, 3));
    EXPECT_EQ(Outcome([&] { rooms.EnterMatch(1, "game", "new"); }), OtherMatchRules);
}

// Player 1 has forgotten to leave the queue on his desktop, and waits on his laptop.
TEST_F(Battles, BeginOnTheDeviceOnWhichThePlayerHasLastBegunToWait) {
    rooms.Wait({1}, "", "desktop");
    for (const int64_t player : {2, 3, 4}) rooms.Wait({player});
    rooms.Wait({1}, "", "laptop");
    rooms.StopWaiting(1, "desktop");
    for (int look = 0; look < 2; ++look) {
        EXPECT_EQ(Outcome([&] { rooms.CheckMatched(1, Describe, "desktop"); }), NO_ROOM);
        EXPECT_TRUE(rooms.CheckMatched(1, Describe, "laptop").RoomInfo);
    }
}

// Player 1's laptop fell asleep in the queue just before the battle began. He went back into it with his desktop.
TEST_F(Battles, AreNotTakenOverByTheDeviceThatHasWaitedForThem) {
    for (const int64_t player : {1, 2, 3, 4}) rooms.Wait({player}, "", "laptop");
    ASSERT_TRUE(rooms.CheckMatched(2, Describe, "laptop").RoomInfo);
    rooms.EnterMatch(1, "desktop");
    EXPECT_EQ(Outcome([&] { rooms.CheckMatched(1, Describe, "laptop"); }), NO_ROOM);
    EXPECT_TRUE(rooms.CheckMatched(1, Describe, "desktop").RoomInfo);
}

// Player 1's laptop has slept in the queue. Meanwhile he has found a battle on his other device.
TEST_F(Battles, AreNotTakenOverByADeviceThatWakesUpInTheQueue) {
    for (const int64_t player : {1, 2, 3, 4}) rooms.Wait({player}, "", "other");
    ASSERT_TRUE(rooms.CheckMatched(1, Describe, "other").RoomInfo);
    rooms.EnterMatch(1, "other");
    EXPECT_TRUE(rooms.CheckMatched(1, Describe, "other").RoomInfo);
    EXPECT_EQ(Outcome([&] { rooms.CheckMatched(1, Describe, "laptop"); }), NO_ROOM);
}

TEST_F(Battles, BeginWithFourOrAWhileAfterTheLastWhoCame) {
    rooms.Wait({1});
    Wait(std::chrono::seconds(6));
    rooms.Wait({2});
    EXPECT_EQ(rooms.CheckMatched(1, Describe).WaitingCount, 2);
    EXPECT_TRUE(rooms.StopWaiting(2));
    EXPECT_EQ(Outcome([&] { rooms.CheckMatched(2, Describe); }), NO_ROOM);
    for (const int64_t player : {2, 3, 4, 5}) rooms.Wait({player});
    const std::optional<RoomInfo> room = rooms.CheckMatched(3, Describe).RoomInfo;
    ASSERT_TRUE(room);
    EXPECT_THAT(MembersOf(*room), ElementsAre(1, 2, 3, 4));
    EXPECT_TRUE(room->Gaming && room->GamingMode == GameMode::Battle && room->RoomId == 1'000);
    EXPECT_EQ(rooms.CheckMatched(1, Describe).RoomInfo->RandomSeed, room->RandomSeed) << "asked again";
    EXPECT_FALSE(rooms.StopWaiting(1));
    EXPECT_EQ(rooms.CheckMatched(5, Describe).WaitingCount, 1);

    rooms.Wait({6});
    Wait(std::chrono::seconds(SecondsForFriends - 1));
    EXPECT_FALSE(rooms.CheckMatched(5, Describe).RoomInfo);
    rooms.Wait({7});
    for (int second = 1; second < SecondsForFriends; ++second) {
        Wait(std::chrono::seconds(1));
        for (const int64_t player : {5, 6, 7}) EXPECT_FALSE(rooms.CheckMatched(player, Describe).RoomInfo);
    }
    Wait(std::chrono::seconds(1));
    EXPECT_EQ(rooms.CheckMatched(6, Describe).RoomInfo->RoomId, 1'001);
    EXPECT_THAT(MembersOf(rooms.Find(7)), ElementsAre(5, 6, 7));
}

TEST_F(Battles, FourFriendsWhoPressWithinFiveSecondsMeet) {
    for (int64_t player = 1; player <= 4; ++player) {
        if (player > 1) time.Advance(5 / 3.0);
        rooms.Wait({player});
        for (int64_t waiting = 1; waiting < player; ++waiting) rooms.CheckMatched(waiting, Describe);
    }
    EXPECT_THAT(MembersOf(rooms.Find(4)), ElementsAre(1, 2, 3, 4));
    EXPECT_THAT(matches, SizeIs(1));
}

TEST_F(Battles, BringThoseTogetherWhoStillWaitAfterTheServerStoodStill) {
    for (int64_t player = 1; player <= 3; ++player) rooms.Wait({player});
    Wait(std::chrono::minutes(1));
    for (int second = 0; second < 6; ++second) {
        EXPECT_THAT(matches, IsEmpty());
        for (const int64_t player : {1, 2}) rooms.CheckMatched(player, Describe);
        Wait(std::chrono::seconds(1));
    }
    EXPECT_THAT(MembersOf(rooms.Find(1)), ElementsAre(1, 2)) << "the third is gone";
}

TEST_F(Battles, AreNotHeldUpByWhoeverComesAndGoes) {
    for (const int64_t player : {1, 2}) rooms.Wait({player});
    for (int second = 0; second < 25 && matches.empty(); ++second) {
        if (second % 5 == 0) rooms.Wait({3});
        Wait(std::chrono::seconds(1));
        for (const int64_t player : {1, 2}) rooms.CheckMatched(player, Describe);
    }
    EXPECT_THAT(matches, SizeIs(1));
}

TEST_F(Battles, WaitForFriendsAlsoAfterAVisitorHasLeft) {
    for (const int64_t player : {1, 2}) rooms.Wait({player});
    rooms.CheckMatched(1, Describe);
    rooms.StopWaiting(2);
    for (int second = 0; second < 20; ++second) {
        Wait(std::chrono::seconds(1));
        rooms.CheckMatched(1, Describe);
    }
    rooms.Wait({3});
    EXPECT_FALSE(rooms.CheckMatched(1, Describe).RoomInfo) << "a third friend may come";
}

TEST_F(Battles, TheWinnersTwoReportsCountInEitherOrder) {
    for (const bool himselfFirst : {false, true}) {
        BeginBattle(2).lost = {2};
        rooms.ReportLost(1, himselfFirst ? 1 : 2);
        const ErrorKind second = Outcome([&] { rooms.ReportLost(1, himselfFirst ? 2 : 1); });
        EXPECT_EQ(second, himselfFirst ? NO_ROOM : SUCCESS);
        EXPECT_THAT(Ranking(), ElementsAre(1, 2));
        EXPECT_EQ(Outcome([&] { rooms.FindToRejoin(2); }), NO_ROOM) << "he has his place";
        for (const BattlePlace& place : rooms.UnbookedPlaces()) rooms.Booked(place);
    }
}

TEST_F(Battles, AFalseReportChangesNothing) {
    ScriptedMatch& battle = BeginBattle(3);
    rooms.ReportLost(1, 2);
    rooms.ReportLost(1, 77);
    EXPECT_EQ(Outcome([&] { rooms.ReportLost(77, 1); }), NO_ROOM);
    rooms.Create({8}, true);
    EXPECT_EQ(Outcome([&] { rooms.ReportLost(8, 8); }), NO_USER_BATTLE_RECORDS);
    EXPECT_THAT(Ranking(), IsEmpty());

    battle.lost = {3};
    EXPECT_EQ(Outcome([&] { rooms.FindToRejoin(3); }), NEED_REPORT_BATTLE_RESULT);
    rooms.ReportLost(1, 2);  // A false report. Only player 3 has lost.
    EXPECT_THAT(Ranking(), ElementsAre(-1, -1, 3));
    EXPECT_EQ(rooms.FindToRejoin(2).RoomId, battle.room.RoomId);
}

TEST_F(Battles, WhoeverGoesSomewhereElseGivesUp) {
    const ScriptedMatch& battle = BeginBattle(4);
    rooms.Create({3}, true);
    rooms.Wait({1});
    EXPECT_THAT(Ranking(), ElementsAre(-1, -1, 1, 3));
    rooms.Exit(4, battle.room.RoomId);
    EXPECT_THAT(Ranking(), ElementsAre(2, 4, 1, 3));
    EXPECT_THAT(battle.left, ElementsAre(1, 3, 4)) << "the winner has yet to see it";
    rooms.ReportLost(2, 2);
    EXPECT_THAT(Ranking(), ElementsAre(2, 4, 1, 3));
}

TEST_F(Battles, CountForNobodysGainBeforeTheyAreAMinuteOld) {
    ScriptedMatch& battle = BeginBattle(3);
    battle.newestFrame = 599;
    rooms.Exit(3, battle.room.RoomId);
    battle.newestFrame = 600;
    rooms.Exit(2, battle.room.RoomId);
    std::map<int64_t, bool> isTooEarly;
    for (const BattlePlace& place : rooms.UnbookedPlaces()) isTooEarly[place.playerId] = place.isTooEarly;
    EXPECT_THAT(isTooEarly, ElementsAre(std::pair(1, false), std::pair(2, false), std::pair(3, true)));
}

TEST_F(Battles, OfThoseWhoAreAllLostHeWhoReportsWins) {
    BeginBattle(3).lost = {1, 2, 3};
    rooms.ReportLost(2, 1);
    EXPECT_THAT(Ranking(), ElementsAre(2, 3, 1));
}

// The network decides whose report arrives first.
TEST_F(Battles, WhoHoldsOutLongerIsBetterWhoeverReportsFirst) {
    const struct {
        std::map<int64_t, int> fallen;
        std::vector<BattlePlace> places;
    } cases[] = {
        {{{1, 500}, {2, 511}}, {{.playerId = 1, .place = 1, .players = 2}, {.playerId = 2, .place = 0, .players = 2}}},
        {{{1, 510}, {2, 500}},
         {{.playerId = 1, .place = 0, .players = 2, .sharing = 2},
          {.playerId = 2, .place = 0, .players = 2, .sharing = 2}}},
        {{{1, 500}, {2, 500}, {3, 400}},
         {{.playerId = 1, .place = 0, .players = 3, .sharing = 2},
          {.playerId = 2, .place = 0, .players = 3, .sharing = 2},
          {.playerId = 3, .place = 2, .players = 3}}},
    };
    for (const auto& [fallen, expected] : cases) {
        for (const int64_t first : {1, 2}) {
            ScriptedMatch& battle = BeginBattle(int(fallen.size()));
            battle.fallen = fallen;
            battle.lost = {first};
            for (const int64_t player : {first, 3 - first}) rooms.ReportLost(player, player);
            std::vector<BattlePlace> places = rooms.UnbookedPlaces();
            for (const BattlePlace& place : places) rooms.Booked(place);
            for (BattlePlace& place : places) place.roomId = 0;
            EXPECT_THAT(places, testing::UnorderedElementsAreArray(expected)) << first << " reports first";
        }
    }
}

// A player whose report gets no answer sends it again.
TEST_F(Battles, HaveOneResultWhereverTheirServerWasKilled) {
    ScriptedMatch& battle = BeginBattle(3);
    battle.fallen = {{2, 500}, {3, 505}};
    rooms.ReportLost(2, 2);
    const std::vector<BattlePlace> expected = rooms.UnbookedPlaces();
    EXPECT_THAT(expected, SizeIs(3));
    const std::vector<MatchEvent> events = battle.kept;
    for (size_t written = 0; written <= events.size(); ++written) {
        battle.left.clear();
        Rooms next(time, calendar, {}, {}, 1);
        next.TakeUp({matches.back(), {events.begin(), events.begin() + std::ptrdiff_t(written)}});
        next.ReportLost(2, 2);
        EXPECT_EQ(next.UnbookedPlaces(), expected) << written << " events";
    }
}

TEST_F(Battles, NobodyWinsOneThatAllHaveLeftLying) {
    ScriptedMatch& battle = BeginBattle(2);
    battle.lost = {1, 2};
    battle.isOver = true;
    Wait(std::chrono::seconds(1));
    EXPECT_EQ(Outcome([&] { rooms.FindToRejoin(1); }), NO_ROOM);
    EXPECT_THAT(Ranking(), IsEmpty());
}

// A battle must not begin with a player whose game was restarted and no longer waits.
TEST_F(Battles, BeginWithoutAPlayerWhoseRestartedGameHasLeftTheQueue) {
    rooms.Wait({1}, "", "game");
    rooms.Wait({2});
    Wait(std::chrono::seconds(3));
    rooms.StopWaiting(1, "restarted");
    EXPECT_EQ(rooms.CheckMatched(2, Describe).WaitingCount, 1);
}

}  // namespace rooms_test
