#include <climits>
#include <numeric>

#include "server/backend/backend_fixture.h"
#include "server/rooms/battle_results.h"
#include "server/rooms/full_disk.h"
#include "server/rooms/match_journal.h"
#include "server/store/database.h"
#include "server/store/schema.h"
#include "support/expected_log.h"

namespace room_routes_test {

using enum ErrorKind;
using testing::ElementsAre;

struct RoomRoutes : BackendFixture {
    RawClient Bob = NewPlayer("Bob"), Eve = NewPlayer("Eve");
    static constexpr int64_t AnnsId = 1, BobsId = 2, EvesId = 3;

    void StartTogether() {
        ASSERT_EQ(Call(GameMatchApi::CreateRoom, {.findable = true}).Value(), AnnsId);
        ASSERT_EQ(Call(Bob, GameMatchApi::JoinRoomById, {.roomId = AnnsId}).Error(), Accepted);
        ASSERT_EQ(Call(GameMatchApi::StartRoomGame).Error(), Accepted);
    }
    RoomInfo BeginBattle() {
        for (const RawClient& player : {client, Bob}) EXPECT_TRUE(Call(player, GameMatchApi::Match).Value());
        EXPECT_EQ(Call(GameMatchApi::CheckMatched).Value().WaitingCount, 2);
        server.clock.Advance(std::chrono::seconds(SecondsForFriends));
        EXPECT_TRUE(Call(GameMatchApi::CheckMatched).Value().RoomInfo);
        return Call(Bob, GameMatchApi::CheckMatched).Value().RoomInfo.value();
    }
    UserBattleInfo BattleInfo(const RawClient& player) const {
        return Call(player, GameMatchApi::GetUserBattleInfo).Value();
    }
};

TEST_F(RoomRoutes, LeadFromALobbyIntoAMatchThatStaysAsItBegan) {
    Call(UserCustomDataApi::SetUserIntData, {.userData = "13|2|25|1"});  // Ann chooses hero 1, which she does not own.
    StartTogether();
    const RoomInfo room = Call(Bob, GameMatchApi::CheckRoomInfo, {.roomId = AnnsId}).Value();
    EXPECT_TRUE(room.Gaming);
    EXPECT_EQ(room.PlayerList.at(0).HeroId, 0);
    EXPECT_TRUE(room.TurnUrl.starts_with("127.0.0.1:")) << room.TurnUrl;

    server.Sql("UPDATE players SET state = json_set(state, '$.assets.UserCards[0].CardLevel', 9)");
    const auto players = [&](const RawClient& asking) {
        return Call(asking, GameApi::MatchUser, {}, {BobsId, AnnsId});
    };
    const std::vector<MatchedPlayerInfo> matched = players(Bob).Value().PlayerList;
    ASSERT_EQ(matched.size(), 2u);
    EXPECT_EQ(matched[0].Name, "Ann");
    EXPECT_EQ(matched[0].DivisionRank, -1);
    EXPECT_EQ(matched[0].CardList.at(0).CardLevel, 0);
    EXPECT_EQ(players(Eve).Error(), int(PLAYER_MATCHED_INFO_NOT_FOUND));

    EXPECT_TRUE(Call(GameMatchApi::HeartBeat, {.roomId = AnnsId}).Value());
    EXPECT_EQ(Call(Bob, GameMatchApi::CheckGamingRoomExist, {.roomId = 5}).Value().RoomId, AnnsId);
    EXPECT_EQ(Call(Eve, GameMatchApi::CheckGamingRoomExist, {.roomId = AnnsId}).Error(), int(NO_ROOM));
}

TEST_F(RoomRoutes, OnlyWhatTheOwnerHasOpenedCanBeChosen) {
    OpenDifficulties("[0, 2, 0, 5]");
    Call(GameMatchApi::CreateRoom);
    const auto change = [&](std::optional<int> difficulty, std::optional<int> level) {
        return Call(GameMatchApi::ChangeGameDifficulty, {difficulty, level});
    };
    EXPECT_EQ(change(1, 2).Value().DifficultyLevel, 2);
    EXPECT_EQ(change({}, 1).Value().Difficulty, 1);
    for (const auto& [difficulty, level] : {std::pair(99, 0), {-1, 0}, {2, 1}, {3, 6}, {3, INT_MAX}})
        EXPECT_EQ(change(difficulty, level).Error(), int(NO_DIFFICULTY_CONFIG)) << difficulty << ' ' << level;
    EXPECT_EQ(change({}, -1).Error(), int(NO_DIFFICULTY_CONFIG));
    EXPECT_TRUE(Call(GameMatchApi::ChangeRoomInfo, {}, {2}).Value());
    const RoomInfo room = Call(GameMatchApi::CheckRoomInfo, {.roomId = AnnsId}).Value();
    EXPECT_EQ(room.Difficulty, 2);
    EXPECT_EQ(room.DifficultyLevel, 0) << "the highest that she has there";
    EXPECT_EQ(Call(GameMatchApi::ChangePlayerHero, {AnnsId, 2}).Error(), int(INVALID_ARGUMENT));
    EXPECT_TRUE(Call(GameMatchApi::ChangePlayerHero, {AnnsId, 0}).Value());
    EXPECT_EQ(Call(GameMatchApi::FetchOpeningRoomCount).Value(), 0);
}

// The player has left the room before she sends her result. The server must remember who played with her.
TEST_F(RoomRoutes, AResultComparesThosePlayersWhoWereThere) {
    StartTogether();
    GameEndMessage match = WonMatch();
    match.MapType = GameMapType::OnlineMap;
    match.ResourceScoreList = {{AnnsId, 10}, {BobsId, 5'000}, {EvesId, 9'000}};
    EXPECT_FALSE(Call(GameMatchApi::ExitRoomById, {.roomId = AnnsId}).Value()) << "she has not been in its match";
    Call(GameMatchApi::CreateRoom);
    EXPECT_TRUE(Call(GameMatchApi::ExitRoomById, {.roomId = AnnsId}).Value());
    EXPECT_EQ(Call(GameMatchApi::ExitRoomById, {.roomId = AnnsId}).Error(), int(NO_ROOM));
    const OnGameEndReply reply = Send(client, match).Value();
    ASSERT_EQ(reply.PlayerScoreList.size(), 2u);
    EXPECT_EQ(reply.PlayerScoreList[0].PlayerId, BobsId);
    EXPECT_EQ(int(reply.PlayerScoreList[1].Score), reply.ScoreTotal);
}

TEST_F(RoomRoutes, ASharedMatchScoresAsItsRoomHadIt) {
    OpenDifficulties("[0, 0, 0, 5]");
    Call(GameMatchApi::CreateRoom);
    Call(Bob, GameMatchApi::JoinRoomById, {.roomId = AnnsId});
    Call(GameMatchApi::ChangeGameDifficulty, {3, 5});
    Call(GameMatchApi::StartRoomGame);
    GameEndMessage match = WonMatch();
    match.MapType = GameMapType::OnlineMap;
    match.Difficulty = 3;
    match.DifficultyLevel = 5;
    const int asStranger = Send(Bob, match).Value().ScoreTotal;
    Call(Bob, GameApi::MatchUser, {}, {BobsId});
    match.GameStartTime = StartOf(Call(Bob, GameMatchApi::CheckGamingRoomExist).Value());
    const int score = Send(Bob, match).Value().ScoreTotal;
    EXPECT_GT(score, 3 * asStranger);

    Call(GameApi::MatchUser, {}, {AnnsId});
    OpenDifficulties("[0]");
    server.Sql(
        "UPDATE players SET state = json_remove(state, '$.lastSharedMatch.difficulty')");  // As an old server saved it.
    EXPECT_EQ(Send(client, match).Value().ScoreTotal, score);
}

TEST_F(RoomRoutes, TheResultOfASharedMatchCanWaitWhileItsPlayerIsInTheNext) {
    GameEndMessage match = WonMatch();
    match.MapType = GameMapType::OnlineMap;
    match.Difficulty = 3;
    match.DifficultyLevel = 5;
    std::vector<int64_t> starts;
    for (int round = 0; round < 2; ++round) {
        OpenDifficulties("[0, 0, 0, 5]");
        Call(GameMatchApi::CreateRoom);
        Call(Bob, GameMatchApi::JoinRoomById, {.roomId = AnnsId});
        Call(GameMatchApi::ChangeGameDifficulty, {3, 5});
        Call(GameMatchApi::StartRoomGame);
        Call(Bob, GameApi::MatchUser, {}, {BobsId});
        starts.push_back(StartOf(Call(Bob, GameMatchApi::CheckGamingRoomExist).Value()));
        server.clock.Advance(std::chrono::seconds(2));
    }
    OpenDifficulties("[0]");
    std::vector<int> scores;
    for (const int64_t start : starts) {
        match.GameStartTime = start;
        scores.push_back(Send(Bob, match).Value().ScoreTotal);
    }
    EXPECT_EQ(scores[0], scores[1]);
}

TEST_F(RoomRoutes, OnlyAWinCountsIfTheMatchWentOnOnAnotherDevice) {
    StartTogether();
    RawClient phone = client;
    phone.headers = "x-unique-id: phone\r\n";
    for (const RawClient& device : {client, phone}) Call(device, GameApi::MatchUser, {}, {AnnsId});
    GameEndMessage match = WonMatch();
    match.MapType = GameMapType::OnlineMap;
    match.GameStartTime = StartOf(Call(GameMatchApi::CheckGamingRoomExist).Value());
    match.Win = false;
    EXPECT_EQ(Send(client, match).Error(), int(ROOM_IN_GAMING));
    match.Win = true;
    EXPECT_EQ(Send(client, match).Error(), Accepted);
}

TEST_F(RoomRoutes, WhoeverIsBannedLeavesHisMatch) {
    StartTogether();
    server.Sql("UPDATE accounts SET banned_until = 1 << 40 WHERE player = 2");
    EXPECT_TRUE(Call(GameMatchApi::HeartBeat, {.roomId = AnnsId}).Value());
    server.Sql("UPDATE accounts SET banned_until = 0");
    EXPECT_EQ(Call(Bob, GameMatchApi::CheckGamingRoomExist).Error(), int(NO_ROOM));
    EXPECT_TRUE(Call(GameMatchApi::HeartBeat, {.roomId = AnnsId}).Value());
}

TEST_F(RoomRoutes, AMatchOutlivesItsServerForThoseWhoAreInIt) {
    StartTogether();
    const auto players = [&] { return Call(GameApi::MatchUser, {}, {BobsId, AnnsId}).body; };
    const auto matchOf = [&](const RawClient& player) { return Call(player, GameMatchApi::CheckGamingRoomExist); };
    const std::string playersBefore = players(), matchBefore = matchOf(client).body;
    Call(Bob, GameMatchApi::CreateRoom);  // Bob gives up the match.
    server.Sql("UPDATE players SET state = json_set(state, '$.assets.UserCards[0].CardLevel', 9)");
    server.Restart();
    EXPECT_EQ(matchOf(client).body, matchBefore);
    EXPECT_EQ(players(), playersBefore);
    EXPECT_TRUE(Call(GameMatchApi::HeartBeat, {.roomId = AnnsId}).Value());
    EXPECT_EQ(matchOf(Bob).Error(), int(NO_ROOM));

    Call(GameMatchApi::CreateRoom);
    server.Restart();
    EXPECT_EQ(matchOf(client).Error(), int(NO_ROOM)) << "all have left it";
}

TEST_F(RoomRoutes, ADamagedJournalEndsItsMatchAlone) {
    const RawClient Dan = NewPlayer("Dan");
    Call(Eve, GameMatchApi::CreateRoom);
    Call(Dan, GameMatchApi::JoinRoomById, {.roomId = EvesId});
    Call(Eve, GameMatchApi::StartRoomGame);
    const std::function<void(std::string&, const std::filesystem::path&)> damages[] = {
        [](std::string& lines, const auto&) { lines.replace(lines.size() / 2, 100, 100, '\0'); },
        [](std::string& lines, const auto&) { lines.erase(0, lines.find('\n') + 1); },
        [](std::string& lines, const std::filesystem::path& file) {
            MatchJournal journal(file);
            journal.Add({.machineRun = "which has ended before the server"});
            lines = ReadFile(file).value();
            journal.Delete();
        },
    };
    for (const auto& damage : damages) {
        StartTogether();
        server.Stop();
        for (const auto& entry : std::filesystem::directory_iterator(server.Folder() / "matches")) {
            if (!entry.path().native().ends_with("-1")) continue;
            std::string lines = ReadFile(entry.path()).value();
            damage(lines, entry.path());
            WriteFile(entry.path(), lines);
        }
        server.Start();
        EXPECT_EQ(Call(GameMatchApi::HeartBeat, {.roomId = AnnsId}).Error(), int(NO_ROOM));
        EXPECT_TRUE(Call(Eve, GameMatchApi::HeartBeat, {.roomId = EvesId}).Value());
    }
}

TEST_F(RoomRoutes, ABattleOutlivesItsServerWithItsPlaces) {
    const int64_t battle = BeginBattle().RoomId;
    server.Restart();
    EXPECT_EQ(Call(Bob, GameMatchApi::ReportPlayerLostBattleConnection, {.playerId = BobsId}).Error(), Accepted);
    server.Sql("DELETE FROM battle_results");  // As if the server had been killed before it stored them.
    server.Restart();
    EXPECT_EQ(Call(GameMatchApi::CheckGamingRoomExist).Error(), int(NO_ROOM)) << "she has won";
    EXPECT_EQ(BattleInfo(client).LastPlayedRoomId, battle);
    EXPECT_EQ(BattleInfo(Bob).LastRank, 1);
    EXPECT_GT(BeginBattle().RoomId, battle);
}

TEST_F(RoomRoutes, ABattlesStarsAreBookedOnceAndKept) {
    EXPECT_EQ(BattleInfo(client).PlayerId, AnnsId);
    EXPECT_EQ(BattleInfo(client).Score, 0);
    const int64_t first = BeginBattle().RoomId;
    EXPECT_GT(first, int64_t(1) << 31);
    const auto resign = [&](const RawClient& player, int64_t id) {
        return Call(player, GameMatchApi::ReportPlayerLostBattleConnection, {.playerId = id}).Error();
    };
    EXPECT_EQ(resign(client, BobsId), Accepted) << "false, and without effect";
    EXPECT_EQ(BattleInfo(Bob).LastPlayedRoomId, 0);
    EXPECT_EQ(resign(Bob, BobsId), Accepted);
    EXPECT_EQ(resign(Bob, BobsId), int(NO_ROOM));
    EXPECT_EQ(resign(client, AnnsId), Accepted);
    EXPECT_EQ(BattleInfo(client).LastPlayedRoomId, first);
    EXPECT_EQ(BattleInfo(client).Score, 0) << "no game was there";
    EXPECT_EQ(BattleInfo(client).LastRank, 0);
    EXPECT_EQ(BattleInfo(Bob).LastRank, 1);

    server.Stop();
    {
        Database database(server.Folder() / "server.db", ServerSchema());
        Transaction db(database);
        const BattlePlace won{.roomId = first + 1, .playerId = AnnsId, .place = 0, .players = 2};
        const BattlePlace lost{.roomId = first + 1, .playerId = BobsId, .place = 1, .players = 2};
        for (const bool isNew : {true, false}) {
            EXPECT_EQ(BookPlace(db, won, Now()), isNew);
            EXPECT_EQ(BookPlace(db, lost, Now()), isNew);
        }
        db.Commit();
    }
    server.Start();
    EXPECT_EQ(BattleInfo(client).Score, 1);
    EXPECT_EQ(BattleInfo(Bob).LastScoreChange, 0) << "nobody has less than none";
    EXPECT_GT(BeginBattle().RoomId, first + 1);
    Call(GameMatchApi::CreateRoom);  // Ann gives up the match.
    EXPECT_EQ(BattleInfo(client).LastScoreChange, -1);
    EXPECT_EQ(BattleInfo(Bob).Score, 0);
    EXPECT_EQ(server.Sql("SELECT count(*) FROM battle_results"), "2\n") << "only the last of each player";
}

TEST_F(RoomRoutes, ABattleThatEndsOnAFullDiskIsBookedWhenTheServerEnds) {
    const int64_t battle = BeginBattle().RoomId;
    {
        const FullDisk full;
        const ExpectedLog refused("ReportPlayerLostBattleConnection failed");
        EXPECT_NE(Call(Bob, GameMatchApi::ReportPlayerLostBattleConnection, {.playerId = BobsId}).Error(), Accepted);
    }
    server.Stop();
    server.LoseMatches();
    server.Start();
    EXPECT_EQ(BattleInfo(client).LastPlayedRoomId, battle);
    EXPECT_EQ(BattleInfo(Bob).LastRank, 1);
}

TEST_F(RoomRoutes, ADeletedPlayerHoldsUpNobodysStars) {
    BeginBattle();
    server.Sql("PRAGMA foreign_keys = ON; DELETE FROM accounts WHERE player = 2");
    EXPECT_EQ(Call(GameMatchApi::ReportPlayerLostBattleConnection, {.playerId = AnnsId}).Error(), Accepted);
    EXPECT_GT(BattleInfo(client).LastPlayedRoomId, 0);
}

TEST_F(RoomRoutes, PollsWriteNothing) {
    StartTogether();
    const auto written = [&] {
        std::string log = ReadFile(server.Folder() / "server.db-wal").value_or("");
        return std::pair(log.size(), std::hash<std::string>()(log));
    };
    const auto before = written();
    for (int i = 0; i < 10; ++i) {
        server.clock.Advance(std::chrono::seconds(1));
        Call(GameMatchApi::CheckRoomInfo, {.roomId = AnnsId});
        Call(GameMatchApi::HeartBeat, {.roomId = AnnsId});
        Call(Eve, GameMatchApi::FetchOpeningRoomCount);
        Call(Eve, GameMatchApi::CheckMatched);
    }
    EXPECT_EQ(written(), before);
}

}  // namespace room_routes_test
