#include "sim/match/room/battle_manager.h"

#include <gmock/gmock.h>

#include <map>
#include <set>

#include "sim/building/small_town.h"
#include "sim/commands/command_sender.h"
#include "sim/ecs/base/building_blows.h"
#include "sim/match/match_end.h"
#include "sim/match/room/chat_messages.h"
#include "sim/match/room/online_player_info_manager.h"
#include "sim/match/room/room_signals.h"
#include "sim/match/test_room.h"
#include "sim/units/progress/level_up_model.h"
#include "support/expected_log.h"

namespace battle_manager_test {

using testing::ElementsAre;

// The only kind of battle card takes 50 wood from its victim. Each player begins with two such cards.
struct Tables : SmallTownTables {
    explicit Tables(int waveTime = 12) {
        Set<EnemyGenerateConfig>({{.mode = "battle", .time = waveTime, .day_list = {0}}});
        Set<BattleCardConfig>({{.res_key_list = {"wood"}, .res_count_list = {50}, .required = true}});
        Parameters parameters = GetParameters();
        parameters.MATCh_ROOM_CARD_EACH = 5;
        parameters.MATCh_ROOM_CARD_RATIO = {1, 0};
        parameters.MATCH_ROOM_INIT_RAND_POOL = 5;
        parameters.MATCH_ROOM_INIT_CARD_COUNT = 2;
        parameters.MATCH_ROOM_LOSE_TIME = 3;
        Set<Parameters>({parameters});
        Finish();
    }
};

struct BattleRoom : TestRoom {
    explicit BattleRoom(int playerCount, const Configurator& tables = Tables())
        : TestRoom(GameMode::Battle, playerCount, tables) {
        for (int player = 1; player <= playerCount; ++player) Of(player).Start();
    }
    void RunUntil(int frame) {
        while (Of(1).Need<FrameSyncService>().CurrentFrameIndex() < frame) Run();
    }
    BattleManager& Battle(int player) { return Of(player).Need<BattleManager>(); }
    uint64_t Hash(int player) {
        StateHash hash;
        Battle(player).AddToHash(hash);
        return hash.SharedValue();
    }
};

TEST(BattleCards, ShareOnePoolByTheRatioOfTheirRows) {
    Tables tables;
    tables.Set<BattleCardConfig>({{.id = 0, .required = true, .level = 1},
                                  {.id = 1, .type = CardType::Defense, .required = true},
                                  {.id = 2, .type = CardType::Puncture, .required = true},
                                  {.id = 3, .type = CardType::Defense, .required = true},
                                  {.id = 4},
                                  {.id = 5, .type = CardType::Survive},
                                  {.id = 6, .type = CardType::Survive, .level = 2}});
    Parameters parameters = tables.GetParameters();
    parameters.MATCh_ROOM_CARD_EACH = 10;
    parameters.MATCh_ROOM_CARD_RATIO = {3, 1};
    parameters.MATCH_ROOM_INIT_RAND_POOL = 100;
    parameters.MATCH_ROOM_INIT_CARD_COUNT = 11;
    tables.Set<Parameters>({parameters});

    MatchSetup setup{.players = {{.PlayerId = 4}, {.PlayerId = 2}}, .seed = 77};
    const BattleCards cards(tables, setup), others(tables, setup);
    std::set<int> ids;
    std::map<int, int> counts;
    for (const int player : {4, 2}) {
        for (const BattleCardDao& card : cards.Of(player)->hand) ids.insert(card.Id), ++counts[card.Config->id];
        EXPECT_THAT(others.Of(player)->hand, testing::Pointwise(testing::Truly([](const auto& pair) {
                                                                    return std::get<0>(pair).Id == std::get<1>(pair).Id;
                                                                }),
                                                                cards.Of(player)->hand));
    }
    EXPECT_EQ(ids.size(), 22u);
    EXPECT_EQ(counts[0] + counts[1] + counts[2] + counts[3], 15);
    EXPECT_GE(std::min({counts[0], counts[1], counts[2], counts[3]}), 3);
    EXPECT_EQ(counts[4], 5);
    EXPECT_EQ(counts[5] + counts[6], 2);
}

TEST(BattleManager, TheCardInPlayIsTheOneThatIsSettled) {
    BattleRoom room(2);
    const std::vector<BattleCardDao> hand = *room.Battle(1).GetOccupiedBattleCard(1);
    const auto played = [&](int device) {
        const BattleCardDao* card = room.Battle(device).GetPlayingBattleCard(1);
        return card ? card->Id : -1;
    };
    room.Battle(1).InputAddBattleCardToPlayingList(hand[0].Id);
    room.Run();
    EXPECT_EQ(played(2), hand[0].Id);
    room.Battle(1).InputAddBattleCardToPlayingList(hand[1].Id);
    // This card belongs to player 2.
    room.Battle(1).InputAddBattleCardToPlayingList(room.Battle(2).GetOccupiedBattleCard(2)->front().Id);
    room.Run();
    EXPECT_EQ(played(2), hand[1].Id);
    EXPECT_THAT(*room.Battle(2).GetOccupiedBattleCard(1), ElementsAre(testing::Field(&BattleCardDao::Id, hand[0].Id)));
    room.Battle(1).InputRemoveBattleCardFromPlayingList();
    room.Run();
    EXPECT_EQ(played(2), -1);
    room.Battle(1).InputAddBattleCardToPlayingList(hand[0].Id);
    room.RunUntil(80);
    EXPECT_EQ(room.Battle(2).GetPlayedCardList(1)->front().Id, hand[0].Id);
    EXPECT_EQ(room.Battle(2).GetPlayedCardList(2)->size(), 1u);  // Player 2 chose no card, so one was played for him.
    for (const int player : {1, 2}) EXPECT_EQ(room.Battle(1).GetOccupiedBattleCard(player)->size(), 2u);
    EXPECT_EQ(room.Hash(1), room.Hash(2));

    const MatchRecord record = MatchRecord::FromText(room.Of(1).Record().ToText());
    AloneInApp alone(record, Tables());
    Match again(alone.app, record.setup, alone.server);
    again.Need<BattleHistory>().Restore(record.ownCommands);
    again.Start();
    while (alone.server.IsPlayBack()) again.Update(0.1);
    EXPECT_EQ(again.Hash().FullValue(), room.Of(1).Hash().FullValue()) << "its record is another match";
}

TEST(BattleManager, AShortDelayOfTheLineHidesNoNews) {
    BattleRoom room(2);
    int reports = 0;
    EventBus screen;
    const Owner player;
    screen.Listen<ON_BATTLE_CARDS_SETTLED>(player, [&](const BattleCardReport&) { ++reports; });
    room.RunUntil(65);
    room.SetDelayed(1, true);
    for (int frame = 0; frame < 9; ++frame) room.Run();  // The cards are settled meanwhile.
    room.SetDelayed(1, false);
    room.Run();
    room.Of(1).Need<Cues>().RaiseOn(screen);
    EXPECT_EQ(reports, 1);
}

TEST(BattleManager, NobodyIsRobbedOfWhatHeLacks) {
    const struct { int stock, left, leftToOpponent; } cases[] = {{100, 100, 100}, {30, 50, 80}, {-20, 30, 50}};
    for (const auto& [stock, left, leftToOpponent] : cases) {
        BattleRoom room(2);
        const auto wood = [&](int player) {
            return room.Of(player).Need<ResourceModel>().GetResourceLeftByKey("wood");
        };
        room.Of(2).Need<ResourceModel>().DebugAddResource("wood", stock - wood(2));
        std::vector<BattleCardReport> told;
        EventBus screen;
        Owner listener;
        screen.Listen<ON_BATTLE_CARDS_SETTLED>(listener, [&](const BattleCardReport& one) { told.push_back(one); });
        for (int frame = 0; frame < 80; ++frame) {
            room.Run();
            for (const int player : {1, 2}) room.Of(player).Need<Cues>().RaiseOn(screen);
        }
        EXPECT_EQ(wood(2), left) << stock;
        EXPECT_EQ(wood(1), leftToOpponent) << stock;

        const std::vector<ResourceKeyPair> robbed = {{"wood", std::clamp(stock, 0, 50)}};
        ASSERT_EQ(told.size(), 2u);
        EXPECT_EQ(told[0].robbedByMe, robbed);
        EXPECT_EQ(told[1].robbedFromMe, robbed);
    }
}

TEST(BattleManager, WhatIsRobbedWaitsForRoomInTheStore) {
    BattleRoom room(2);
    auto& stock = room.Of(1).Need<ResourceModel>();
    room.RunUntil(2);
    const int full = stock.GetResourceLeftByKey("wood");
    const int spare = stock.GetResourceCapacity("wood") - full + 30;
    stock.OnModifyResourceCapacity({{"wood", -spare}});
    room.RunUntil(80);
    EXPECT_EQ(stock.GetResourceLeftByKey("wood"), full - 30);
    stock.OnModifyResourceCapacity({{"wood", spare}});
    room.Run();
    EXPECT_EQ(stock.GetResourceLeftByKey("wood"), full);
}

TEST(BattleManager, PairsTheTownsByTheirWorth) {
    SmallTownTables tables = Tables();
    tables.buildings[SmallTownTables::House].property_config.gain_exp = 5;
    BattleRoom room(3, tables.Finish());
    const auto found = [&](int player) {
        Match& match = room.Of(player);
        match.Need<BuildingLife>().Add(*match.Need<MatchTables>().Of(player).Get<BuildingConfig>().At(Tables::House),
                                       player, match.Need<MapController>().GetMapCenter() + TileIndex{6, 0});
    };
    found(3);
    found(1);
    room.RunUntil(2);
    EXPECT_EQ(room.Battle(2).GetBuildingDicByPlayerId(3)->Count(), 2u);
    EXPECT_EQ(room.Battle(1).Opponent(), 3);
    EXPECT_EQ(room.Battle(2).Opponent(), -1);
}

// In every frame, the two players who are still connected must agree on who has lost.
TEST(BattleManager, OfThreePlayersOneFallsSilentAndTheOthersAgree) {
    for (int silentFrom = 55; silentFrom < 75; ++silentFrom) {
        BattleRoom room(3, Tables(110));
        room.RunUntil(silentFrom);
        room.SetConnected(3, false);
        for (int frame = silentFrom; frame < 130; ++frame) {
            room.Run();
            ASSERT_EQ(room.Hash(1), room.Hash(2)) << silentFrom << " " << frame;
        }
        EXPECT_TRUE(room.Battle(1).IsPlayerLost(3));
        EXPECT_FALSE(room.Of(1).Need<MatchEnd>().IsGameOver());

        // After reconnecting, player 3 agrees with the others, and has lost.
        room.SetConnected(3, true);
        for (int frame = 0; frame < 20; ++frame) room.Run();
        EXPECT_EQ(room.Hash(3), room.Hash(1));
        EXPECT_TRUE(room.Of(3).Need<MatchEnd>().IsGameOver());
        EXPECT_FALSE(room.Of(3).Need<MatchEnd>().IsGameWin());
    }
}

TEST(BattleManager, TheOthersHearWhatATownDidWhileItCaughtUp) {
    BattleRoom room(2);
    room.RunUntil(5);
    room.SetConnected(1, false);
    Match& match = room.Of(1);
    match.Need<BuildingLife>().Add(*match.Need<MatchTables>().Of(1).Get<BuildingConfig>().At(Tables::House), 1,
                                   match.Need<MapController>().GetMapCenter() + TileIndex{6, 0}, true);
    for (int frame = 0; frame < 8; ++frame) room.Run();
    EXPECT_EQ(room.Battle(2).GetBuildingDicByPlayerId(1)->Count(), 1u);
    room.SetConnected(1, true);
    for (int frame = 0; frame < 5; ++frame) room.Run();
    EXPECT_EQ(room.Battle(2).GetBuildingDicByPlayerId(1)->Count(), 2u);
    EXPECT_EQ(room.Hash(1), room.Hash(2));
}

// Player 1 loses his headquarters while he catches up with missed frames. Player 2 must still learn of it.
TEST(BattleManager, TheOthersHearOfATownThatFellWhileItCaughtUp) {
    Tables tables;
    Parameters parameters = tables.GetParameters();
    parameters.MATCH_ROOM_LOSE_TIME = 100;
    tables.Set<Parameters>({parameters});
    BattleRoom room(2, tables);
    room.RunUntil(5);
    room.SetConnected(1, false);
    for (int frame = 0; frame < 45; ++frame) room.Run();
    room.SetConnected(1, true);
    Match& match = room.Of(1);
    Owner blow;
    match.Need<EventBus>().Listen<ON_FIXED_UPDATE>(blow, [&](const FixedUpdateArg&) {
        if (match.Need<FrameSyncService>().CurrentFrameIndex() != 10) return;
        OnBuildingAttackedArg attack = {match.Need<MapController>().GetMapCenter(), 1'000'000, {}};
        match.Need<EventBus>().Dispatch<ON_BUILDING_ATTACKED>(attack);
    });
    for (int frame = 0; frame < 45; ++frame) room.Run();
    EXPECT_TRUE(room.Of(1).Need<MatchEnd>().IsGameOver());
    EXPECT_TRUE(room.Battle(2).IsPlayerLost(1));
    EXPECT_TRUE(room.Of(2).Need<MatchEnd>().IsGameWin());
}

// In every frame, player 1's game must agree with the server's BattleRecord on whether player 2 has lost.
TEST(BattleManager, AgreesWithTheServerOnWhoHasLost) {
    enum Beginning { AsAlways, TellsOfAnotherTownFirst, FirstCommandsAreLost, FirstCommandsAreLostAndFramesMissed };
    constexpr int Patience = 100, Fall = 40;
    Tables tables;
    Parameters parameters = tables.GetParameters();
    parameters.MATCH_ROOM_LOSE_TIME = Patience / 10;
    tables.Set<Parameters>({parameters});
    for (const auto& [beginning, isFallNoticed] : {std::pair(AsAlways, true),
                                                   {TellsOfAnotherTownFirst, false},
                                                   {FirstCommandsAreLost, false},
                                                   {FirstCommandsAreLostAndFramesMissed, true}}) {
        TestRoom room(GameMode::Battle, 2, tables);
        room.LoseCommands(2, beginning != AsAlways);
        for (const int player : {1, 2}) room.Of(player).Start();
        room.LoseCommands(2, false);
        const TileIndex center = room.Of(2).Need<MapController>().GetMapCenter(), elsewhere = center + TileIndex{6, 0};

        BattleRecord record;
        bool isLost = false;
        std::optional<int> lostAt;
        for (int frame = 0; frame < Fall + Patience + 20; ++frame) {
            std::vector<SyncCommand> more;
            const auto tell = [&](const auto& told) { more.push_back({told.Id, CommandMessage::ToBytes(told)}); };
            if (frame == 2 && beginning == TellsOfAnotherTownFirst) tell(BuildingAdded{2, Tables::Hall, elsewhere});
            if (frame == 3) tell(BuildingAdded{2, Tables::House, elsewhere});
            if (beginning == FirstCommandsAreLostAndFramesMissed) room.SetConnected(2, frame < 5 || frame > 9);
            if (frame == Fall) tell(BuildingDamaged{2, center});
            if (frame >= Fall) room.SetConnected(2, false);
            room.Run(more);
            for (const SyncCommand& command : room.LastFrame().syncCommands) {
                if (SenderOf(command) == 2) record.Note(command, frame);
            }
            isLost |= record.IsLostAt(frame, Patience);
            ASSERT_EQ(room.Of(1).Need<BattleManager>().IsPlayerLost(2), isLost) << beginning << " " << frame;
            if (isLost && !lostAt) lostAt = frame;
        }
        ASSERT_TRUE(lostAt);
        EXPECT_EQ(*lostAt < Fall + Patience / 2, isFallNoticed) << beginning;
        EXPECT_TRUE(room.Of(1).Need<MatchEnd>().IsGameWin());
    }
}

TEST(OnlinePlayerInfoManager, KnowsFromTheFramesWhoIsSilent) {
    TestRoom room(GameMode::Cooperation, 2, SmallTownTables().Finish());
    const auto& players = room.Of(1).Need<OnlinePlayerInfoManager>();
    for (int frame = 0; frame <= 12; ++frame) room.Run();
    EXPECT_EQ(players.GetPlayerLostFrames(2), 1);  // Player 2 has sent his last heartbeat in frame 11.
    room.SetConnected(2, false);
    const HeartBeat forged{.playerId = 2, .frameIndex = 1000};
    room.Run({{forged.Id, CommandMessage::ToBytes(forged)}});
    for (int frame = 14; frame <= 41; ++frame) room.Run();
    EXPECT_FALSE(players.IsPlayerTempLostConnection(2));
    room.Run();
    EXPECT_TRUE(players.IsPlayerTempLostConnection(2));
    EXPECT_FALSE(players.GetPlayerBasicInfo(3));

    EXPECT_FALSE(players.HasPlayerLeft(2));
    const HeartBeat farewell{.playerId = 2, .frameIndex = OnlinePlayerInfoManager::Farewell};
    room.Run({{farewell.Id, CommandMessage::ToBytes(farewell)}});
    EXPECT_TRUE(players.HasPlayerLeft(2));
    EXPECT_FALSE(players.HasPlayerLeft(1));
}

// Player 2 is disconnected whenever a heartbeat of his is due. He sends it after he has caught up.
TEST(OnlinePlayerInfoManager, HearsAPlayerWhoseFramesComeInBursts) {
    TestRoom room(GameMode::Cooperation, 2, SmallTownTables().Finish());
    const auto& players = room.Of(1).Need<OnlinePlayerInfoManager>();
    for (int frame = 0; frame < 100; ++frame) {
        room.SetConnected(2, frame % 10 > 2);
        room.Run();
        ASSERT_FALSE(players.IsPlayerTempLostConnection(2)) << frame;
    }
}

TEST(RoomCommands, GiveNobodyWhatHeLikes) {
    SmallTownTables tables;
    GameBuffConfig buff = {.buff_key = "production_rate", .param = "food,0.5"};
    buff.OnAfterDeserialize();
    tables.Set<GameBuffConfig>({buff});
    tables.Set<InGameBuffConfig>({{.buff_list = {0}, .global_max_count = 2}});
    TestRoom room(GameMode::Cooperation, 2, tables.Finish());
    const auto& buffs = room.Of(2).Need<GameBuffController>();
    room.Of(1).Need<Commands>().Send(AddBuff{});
    room.Run();
    EXPECT_TRUE(buffs.GetBuffList().empty());
    const ExpectedLog refused("has no buff card 0");
    for (int times = 0; times < 5; ++times) room.Of(1).Need<Commands>().Send(AddHeroBuff{});
    room.Run();
    EXPECT_EQ(buffs.GetBuffList().size(), 2u);
}

TEST(RoomMessages, AreCheckedWhereTheyArrive) {
    TestRoom room(GameMode::Cooperation, 2, SmallTownTables().Finish());
    const auto& chat = room.Of(2).Need<ChatMessages>();
    auto& sender = room.Of(1).Need<Commands>();
    std::string longest;
    for (size_t letter = 0; letter < ChatMessages::LongestMessage; ++letter) longest += "雾";
    room.Of(1).Need<ChatMessages>().InputSendChatMessage(longest);
    sender.Tell(SendChatMessage{.message = longest + "!"});
    sender.Tell(SendChatMessage{});
    ASSERT_EQ(chat.ChatMessageQueue().size(), 1u);
    EXPECT_EQ(chat.ChatMessageQueue().front().PlayerId, 1);
    for (int line = 1; line < 40; ++line) sender.Tell(SendChatMessage{.message = std::to_string(line)});
    EXPECT_EQ(chat.ChatMessageQueue().size(), 30u);
    EXPECT_EQ(chat.ChatMessageQueue().back().Id, 39);
    sender.Tell(SyncTotalExp{.expFixRaw = Fix(5).Raw()});  // As other clients do.
    EXPECT_EQ(room.Of(2).Need<LevelUpModel>().GetKnownTotalExp(1), Fix(5));

    EventBus screen;
    Owner listener;
    std::vector<int> signals;
    int hints = 0;
    screen.Listen<SEND_ROOM_SIGNAL>(listener,
                                    [&](const SendRoomSignalArg& signal) { signals.push_back(signal.SignalId); });
    screen.Listen<SHOW_HINT>(listener, [&](const HintArg&) { ++hints; });
    const auto run = [&](int frames) {
        for (; frames > 0; --frames) {
            room.Run();
            for (const int player : {1, 2}) room.Of(player).Need<Cues>().RaiseOn(screen);
        }
    };
    auto& pointer = room.Of(1).Need<RoomSignals>();
    pointer.InputSendRoomSignal(1, {3, 3});  // Signals are refused in the first seconds.
    run(60);
    for (const int signal : {1, 2, 2}) pointer.InputSendRoomSignal(signal, {3, 3});
    sender.Tell(SendRoomSignal{.signalId = 4, .index = {3, 3}});
    sender.Tell(SendRoomSignal{.signalId = 0, .index = {-1, 3}});
    run(1);
    EXPECT_THAT(signals, ElementsAre(1, 2, 1, 2));  // Both players see each signal.
    EXPECT_EQ(hints, 2);
}

}  // namespace battle_manager_test
