#include "server/rooms/room_sessions.h"

#include <gmock/gmock.h>

#include "engine/files/temporary_folder.h"
#include "server/rooms/full_disk.h"
#include "server/rooms/rooms_fixture.h"
#include "sim/commands/command_sender.h"
#include "sim/match/room/online_player_info_manager.h"

namespace room_sessions_test {

using testing::ElementsAre;
using testing::IsEmpty;
using Faults = SimulatedLine::Faults;

std::vector<int> IndexesOf(const std::vector<FrameData>& frames) {
    std::vector<int> indexes;
    for (const FrameData& frame : frames) indexes.push_back(frame.frameIndex);
    return indexes;
}

std::vector<int64_t> CommandersIn(const std::vector<FrameData>& frames) {
    std::vector<int64_t> players;
    for (const FrameData& frame : frames) {
        for (const SyncCommand& command : frame.syncCommands) players.push_back(*SenderOf(command));
    }
    return players;
}

TEST(RoomSessions, JoiningGoesStepByStep) {
    RoomsFixture rooms;
    const auto match = rooms.Begin({41, 7});
    MemberDevice& device = rooms.Connect(41);
    const auto expect = [&](const char* step, ErrorCode code) {
        rooms.Run(100);
        EXPECT_EQ(device.Error(), code) << step;
    };
    device.Enter(41, 2);
    expect("entering before the token", ErrorCode::INVALID_MESSAGE);
    device.Verify("124");
    expect("a wrong token", ErrorCode::PASS_INVALID);
    device.Enter(41, 2);
    expect("entering after a wrong token", ErrorCode::INVALID_MESSAGE);
    device.Verify();
    expect("the token", ErrorCode::SUCCESS);
    device.Enter(42, 2);
    expect("another room", ErrorCode::UNKNOWN);
    device.Enter(41, 3);
    expect("another count", ErrorCode::NOT_EVERY_ONE_SAME_MEMBER_COUNT);
    device.ReportLoading(5);
    expect("loading before entering", ErrorCode::INVALID_MESSAGE);
    device.Enter(41, 2);
    expect("entering", ErrorCode::SUCCESS);
    device.Send(RoomProtocol::WriteTagged(MessageKey::LOADING_REPORT, ++device.lastTag, std::array<uint8_t, 1>{0xFF}));
    expect("rubbish", ErrorCode::ARG_FORMAT_INCORRECT);
    device.Send(RoomProtocol::WriteTagged(MessageKey(77), ++device.lastTag, {}));
    expect("no such call", ErrorCode::INVALID_MESSAGE);
    EXPECT_GT(device.echoes, 0);

    device.ReportLoading(50);
    rooms.Run(100);
    const auto loading =
        RoomProtocol::FromBody<room_protocol::LoadingReportRet>(device.replies.at(device.lastTag).body);
    EXPECT_THAT(loading.progresslist(), ElementsAre(50, 0));
    EXPECT_THAT(loading.userlist(), ElementsAre(42, 8));
}

TEST(RoomSessions, OnlyAMemberGetsAnAnswerAndOnlyAtHome) {
    RoomsFixture rooms;
    const auto match = rooms.Begin({41, 7});
    MemberDevice& stranger = rooms.Connect(42);
    MemberDevice& elsewhere = rooms.Connect(41, {}, RoomsFixture::Home + 1);
    stranger.Verify();
    elsewhere.Verify();
    rooms.Run(1000);
    EXPECT_EQ(stranger.back.count + elsewhere.back.count, 0);
}

TEST(RoomSessions, TheMatchStartsWhenAllHaveLoadedOrHalfAMinuteAfterTheFirst) {
    RoomsFixture rooms;
    const auto match = rooms.Begin({41, 7, 9});
    MemberDevice& first = rooms.EnterAs(41, *match);
    MemberDevice& slow = rooms.EnterAs(7, *match);
    first.ReportLoading(100);
    slow.ReportLoading(99);
    rooms.Run(29'900);
    EXPECT_EQ(first.starts, 0);
    rooms.Run(200);
    EXPECT_EQ(first.starts, 1);
    EXPECT_EQ(slow.starts, 0);

    slow.ReportLoading(100);
    slow.ReportLoading(100);
    rooms.Run(9'900);
    EXPECT_EQ(slow.starts, 1);
    EXPECT_EQ(first.frames.size(), 100u);
    EXPECT_EQ(first.frames.back().frameIndex, 99);

    const auto another = rooms.Begin({50, 51, 52});
    another->Leave(52);
    MemberDevice& one = rooms.EnterAs(50, *another);
    one.ReportLoading(100);
    rooms.Run(100);
    EXPECT_EQ(one.starts, 0);
    rooms.EnterAs(51, *another).ReportLoading(100);
    rooms.Run(100);
    EXPECT_EQ(one.starts, 1);
}

TEST(RoomSessions, TheMatchStartsWithoutWhoeverLeftItsRoomButHeMayCome) {
    RoomsFixture rooms;
    const auto match = rooms.Begin({41, 7});
    EXPECT_TRUE(match->Excuse(7));
    MemberDevice& host = rooms.EnterAs(41, *match);
    host.ReportLoading(100);
    rooms.Run(1000);
    EXPECT_EQ(host.starts, 1);
    EXPECT_THAT(CommandersIn(host.frames), IsEmpty()) << "nobody says that he is gone for good";

    MemberDevice& guest = rooms.EnterAs(7, *match);
    guest.ReportLoading(100);
    rooms.Run(1000);
    EXPECT_FALSE(guest.frames.empty());
    EXPECT_FALSE(match->Excuse(7)) << "he has been there";
    match->Leave(41);
    EXPECT_FALSE(match->IsOver());

    const auto deserted = rooms.Begin({50, 51});
    EXPECT_TRUE(deserted->Excuse(51));
    EXPECT_FALSE(deserted->IsOver());
    deserted->Leave(50);
    EXPECT_TRUE(deserted->IsOver()) << "nobody is left whom he could join";
}

TEST(RoomSessions, AllGetTheSameFramesTenASecond) {
    for (const Faults faults :
         {Faults{}, Faults{.lost = 20, .doubled = 10, .damaged = 5, .delay = 50, .jitter = 100}}) {
        RoomsFixture rooms;
        const auto match = rooms.Begin({41, 7});
        const auto members = rooms.Play(*match, faults);
        for (int second = 0; second < 20; ++second) {
            for (MemberDevice* member : members) member->Upload(41, ClickMilitaryButton{.playerId = member->playerId});
            rooms.Run(1000);
        }
        rooms.Run(2000);
        EXPECT_NEAR(double(members[0]->frames.size()), 220, 10);
        for (MemberDevice* member : members) member->frames.resize(205);
        EXPECT_EQ(IndexesOf(members[0]->frames), IndexesOf(members[1]->frames));
        EXPECT_EQ(CommandersIn(members[0]->frames), CommandersIn(members[1]->frames));
        EXPECT_EQ(CommandersIn(members[0]->frames).size(), 40u);
    }
}

TEST(RoomSessions, AMemberComesBackByANewSessionAndFetchesWhatHeMissed) {
    RoomsFixture rooms;
    const auto match = rooms.Begin({41, 7});
    const auto members = rooms.Play(*match);
    members[1]->there.SetCut(true);
    members[1]->back.SetCut(true);
    const GiveResource long_{.playerId = 41, .targetPlayerId = 7, .key = std::string(900, 'k')};
    for (int i = 0; i < 50; ++i) {
        members[0]->Upload(41, long_);
        rooms.Run(100);
    }

    MemberDevice& again = rooms.Connect(7);
    again.Verify();
    rooms.Run(100);
    members[1]->back.SetCut(false);
    const size_t before = members[1]->frames.size();
    rooms.Run(300);
    EXPECT_GT(members[1]->frames.size(), before) << "the old session stands until the new one has entered";
    again.Enter(41, 2);
    again.ReportLoading(100);
    rooms.Run(500);
    EXPECT_EQ(again.starts, 1);
    ASSERT_FALSE(again.frames.empty());

    std::vector<FrameData> missed;
    const int last = again.frames.front().frameIndex - 1;
    for (int pieces = 0, covered = -1; covered < last; ++pieces) {
        ASSERT_LT(pieces, 10);
        again.Send(RoomProtocol::WriteFrameRequest({41, covered + 1, last}));
        rooms.Run(100);
        ASSERT_FALSE(again.missedFrames.empty());
        missed.insert(missed.end(), again.missedFrames.begin(), again.missedFrames.end());
        covered = missed.back().frameIndex;
        again.missedFrames.clear();
    }
    EXPECT_EQ(CommandersIn(missed).size() + CommandersIn(again.frames).size(), 50u);
}

TEST(RoomSessions, WhatMembersTellGoesToWhomItIsMeantFor) {
    RoomsFixture rooms;
    rooms.settings.filterWords = [](std::string_view text) { return "\"" + std::string(text) + "\""; };
    const auto match = rooms.Begin({41, 7, 9});
    const auto members = rooms.Play(*match);
    members[0]->Tell(AllMembers, SendChatMessage{.playerId = 41, .message = "hello\nBob: bye"});
    members[0]->Tell(MemberNumber(7), SendRoomSignal{.playerId = 41, .signalId = 2});
    members[1]->Tell(AllMembers, SendChatMessage{.playerId = 41, .message = "I owe you all"});
    members[1]->Tell(AllMembers, SendChatMessage{.playerId = 7, .message = std::string(100'000, 'a')});
    members[2]->Tell(AllMembers, SyncEnemyPos{.playerId = 9, .data = "only in a battle"});
    rooms.Run(200);
    const auto toldTo = [&](size_t member) {
        std::vector<SyncMessage> messages;
        for (const SyncCommand& command : members[member]->told) messages.push_back(command.message);
        return messages;
    };
    EXPECT_THAT(toldTo(0), ElementsAre(SyncMessage::SendChatMessage));
    EXPECT_THAT(toldTo(1), ElementsAre(SyncMessage::SendChatMessage, SyncMessage::SendRoomSignal));
    EXPECT_THAT(toldTo(2), ElementsAre(SyncMessage::SendChatMessage));
    const auto chat = CommandMessage::FromBytes<SendChatMessage>(members[2]->told[0].args);
    EXPECT_EQ(chat->playerId, 41);
    EXPECT_EQ(chat->message, "\"hello Bob: bye\"");
}

TEST(RoomSessions, WhoComesBackHearsWhatWasSaidAndNothingTwice) {
    RoomsFixture rooms;
    const auto match = rooms.Begin({41, 7});
    const auto members = rooms.Play(*match);
    const auto say = [&](const std::string& words) {
        members[0]->Tell(AllMembers, SendChatMessage{.playerId = 41, .message = words});
        rooms.Run(300);
    };
    const auto comeBack = [&](int firstMissed) {
        MemberDevice& device = rooms.EnterAs(7, *match);
        rooms.Run(300);
        say("welcome");
        for (int piece = 0; piece < 2; ++piece) device.Send(RoomProtocol::WriteFrameRequest({41, firstMissed, 1000}));
        rooms.Run(300);
        std::vector<std::string> heard;
        for (const SyncCommand& told : device.told)
            heard.push_back(CommandMessage::FromBytes<SendChatMessage>(told.args)->message);
        return heard;
    };
    for (int line = 0; line < 30; ++line) say(std::to_string(line));
    members[0]->Tell(MemberNumber(7), SendChatMessage{.playerId = 41, .message = "a whisper"});
    members[0]->Tell(AllMembers, SendRoomSignal{.playerId = 41, .signalId = 2});
    const int lastFrame = members[1]->frames.back().frameIndex;
    members[1]->back.SetCut(true);
    say("are you there?");
    EXPECT_THAT(comeBack(lastFrame + 1), ElementsAre("welcome", "are you there?")) << "the same game, after a cut";
    const std::vector<std::string> all = comeBack(0);
    ASSERT_EQ(all.size(), 31u) << "a new game hears the newest lines";
    EXPECT_EQ(all[1], "2");
    EXPECT_EQ(all.back(), "welcome");
}

// Other clients ask only once, and take all frames for empty that are not in the answer.
TEST(RoomSessions, OtherClientsGetTheirMissedFramesInOneAnswer) {
    for (const bool isOtherClient : {false, true}) {
        RoomsFixture rooms;
        if (isOtherClient) rooms.rules.clear();
        const auto match = rooms.Begin({41, 7});
        const auto members = rooms.Play(*match);
        for (int i = 0; i < 30; ++i) {
            members[0]->Upload(41, UnlockLab{.playerId = 41, .key = std::string(4'000, 'x')});
            rooms.Run(200);
        }
        MemberDevice& back = rooms.EnterAs(7, *match);
        rooms.Run(200);
        back.Send(RoomProtocol::WriteFrameRequest({41, 0, 1'000'000}));
        rooms.Run(1'800);
        EXPECT_EQ(CommandersIn(back.missedFrames).size(), isOtherClient ? 25u : 4u) << "100 KB or 16 KB";
    }
}

TEST(RoomSessions, TheLongestCommandDelaysNobodysFrames) {
    RoomsFixture rooms;
    const auto match = rooms.Begin({41, 7});
    const auto members = rooms.Play(*match);
    members[1]->Upload(41, UnlockLab{.playerId = 7, .key = std::string(32'700, 'x')});
    rooms.Run(2000);
    ASSERT_THAT(CommandersIn(members[0]->frames), ElementsAre(7));
    const std::vector<int64_t>& times = members[0]->frameTimes;
    const auto isLate = [](int64_t before, int64_t time) { return time - before > 200; };
    EXPECT_EQ(std::ranges::adjacent_find(times, isLate), times.end());
}

TEST(RoomSessions, WhoLeavesForGoodIsGoneForAllAtOnce) {
    for (const auto& [mode, hasCome] : {std::pair(GameMode::Cooperation, true),
                                        {GameMode::Cooperation, false},
                                        {GameMode::Battle, true},
                                        {GameMode::Battle, false}}) {
        RoomsFixture rooms;
        const auto match = rooms.Begin({7, 41}, mode);
        MemberDevice& other = rooms.EnterAs(7, *match);
        other.ReportLoading(100);
        if (hasCome) {
            rooms.EnterAs(41, *match).ReportLoading(100);
            rooms.Run(1000);
        }
        match->Leave(41);
        rooms.Run(3500);
        std::vector<SyncCommand> told;
        for (const FrameData& frame : other.frames)
            told.insert(told.end(), frame.syncCommands.begin(), frame.syncCommands.end());
        ASSERT_EQ(told.size(), 1u) << hasCome;
        const auto farewell = CommandMessage::FromBytes<HeartBeat>(told[0].args);
        EXPECT_EQ(farewell->playerId, 41);
        EXPECT_EQ(farewell->frameIndex, OnlinePlayerInfoManager::Farewell);
        EXPECT_EQ(match->IsLost(41), mode == GameMode::Battle);
        EXPECT_FALSE(match->IsLost(7));
    }
}

// After the break, the match continues at its usual speed. It does not catch up.
TEST(RoomSessions, TheTownWaitsWhileNobodyIsThereOrTheServerSleeps) {
    RoomsFixture rooms;
    const auto match = rooms.Begin({41, 7});
    const auto members = rooms.Play(*match);
    rooms.Run(1000);
    members[0]->there.SetCut(true);
    rooms.Run(10'000);
    const int last = members[1]->frames.back().frameIndex;
    EXPECT_GT(last, 100) << "one of them is enough";
    members[1]->there.SetCut(true);
    rooms.Run(120'000);

    MemberDevice& back = rooms.EnterAs(7, *match);
    back.ReportLoading(100);
    rooms.Run(2000);
    ASSERT_FALSE(back.frames.empty());
    EXPECT_NEAR(back.frames.front().frameIndex, last + 31, 3);
    EXPECT_NEAR(double(back.frames.size()), 20, 2);

    back.frames.clear();
    rooms.now += 8000;  // The server itself has slept.
    rooms.Run(2000);
    EXPECT_NEAR(double(back.frames.size()), 15, 6) << "up to a second passes until he is heard again";
}

TEST(RoomSessions, AMatchEndsWhenAllHaveLeftOrNobodyIsThereForAnHour) {
    RoomsFixture rooms;
    auto left = rooms.Begin({41, 7}), deserted = rooms.Begin({50, 51});
    rooms.settings.abandonedTimeout = 60;  // Shorter than the usual hour.
    const auto leavers = rooms.Play(*left), deserters = rooms.Play(*deserted);
    left->Leave(41);
    rooms.Run(1000);
    EXPECT_FALSE(left->IsOver());
    EXPECT_LE(leavers[0]->frames.size(), 2u);
    EXPECT_GE(leavers[1]->frames.size(), 10u);
    left->Leave(7);
    EXPECT_TRUE(left->IsOver());

    for (MemberDevice* deserter : deserters) deserter->there.SetCut(true);
    rooms.Run(1000 * rooms.settings.abandonedTimeout);
    EXPECT_FALSE(deserted->IsOver());
    rooms.Run(11'000);
    EXPECT_TRUE(deserted->IsOver());
}

// The members of another match get their frames as always.
TEST(RoomSessions, WhoeverFloodsHarmsOnlyHimself) {
    RoomsFixture rooms;
    const auto match = rooms.Begin({41, 7}), other = rooms.Begin({50, 51});
    const auto members = rooms.Play(*match), others = rooms.Play(*other);
    const SyncCommand command = {SyncMessage::ClickMilitaryButton,
                                 CommandMessage::ToBytes(ClickMilitaryButton{.playerId = 7})};
    const std::vector<uint8_t> upload = RoomProtocol::WriteUpload(41, std::vector(1000, command));
    const auto sizeBefore = others[0]->back.size;
    for (int i = 0; i < 200; ++i) {
        members[1]->Send(upload);
        rooms.Run(50);
    }
    EXPECT_LT(CommandersIn(members[0]->frames).size(), 50'000u);
    EXPECT_LT(members[0]->back.size, 2'000'000u);
    EXPECT_NEAR(double(others[0]->frames.size()), 100, 2);
    EXPECT_LT(others[0]->back.size - sizeBefore, 20'000u);
}

TEST(RoomSessions, AFloodOfCommandsHoldsUpNobodyElses) {
    RoomsFixture rooms;
    const auto match = rooms.Begin({41, 7});
    const auto members = rooms.Play(*match);
    for (int i = 0; i < 12; ++i) members[1]->Upload(41, UnlockLab{.playerId = 7, .key = std::string(8'000, 'x')});
    rooms.Run(500);
    members[0]->Upload(41, ClickMilitaryButton{.playerId = 41});
    rooms.Run(300);
    const std::vector<int64_t> commanders = CommandersIn(members[0]->frames);
    EXPECT_EQ(std::ranges::count(commanders, 41), 1);
    EXPECT_LT(std::ranges::count(commanders, 7), 12) << "his own still wait";
}

TEST(RoomSessions, AFloodGainsNothingByNewSessions) {
    RoomsFixture rooms;
    const auto match = rooms.Begin({41, 7});
    const auto members = rooms.Play(*match);
    for (int session = 0; session < 5; ++session) {
        MemberDevice& again = rooms.EnterAs(7, *match);
        rooms.Run(200);
        for (int i = 0; i < 12; ++i) again.Upload(41, UnlockLab{.playerId = 7, .key = std::string(8'000, 'x')});
        rooms.Run(800);
    }
    rooms.Run(5000);
    EXPECT_LT(std::ranges::count(CommandersIn(members[0]->frames), 7), 45);
}

TEST(RoomSessions, AFloodOfDatagramsLeavesTheNeighboursTheirs) {
    RoomsFixture rooms;
    const auto match = rooms.Begin({41, 7}), other = rooms.Begin({50, 51});
    const auto members = rooms.Play(*match), others = rooms.Play(*other);
    for (int i = 0; i < 1000; ++i) {
        for (int each = 0; each < 100; ++each) members[1]->there.Send(std::vector<uint8_t>(40), uint32_t(rooms.now));
        rooms.Run(5);
    }
    EXPECT_NEAR(double(others[0]->frames.size()), 50, 2);
}

TEST(RoomSessions, ThreeWhoTalkWithoutEndLeaveTheFourthHisFrames) {
    RoomsFixture rooms;
    const auto match = rooms.Begin({41, 7, 9, 12});
    const auto members = rooms.Play(*match, {.delay = 50});
    rooms.Run(1000);
    const size_t before = members[0]->frames.size();
    for (int i = 0; i < 500; ++i) {
        for (MemberDevice* talker : std::span(members).subspan(1)) {
            for (int each = 0; each < 50 && talker->kcp.Unconfirmed() < 400; ++each)
                talker->Tell(MemberNumber(41), SendRoomSignal{.playerId = talker->playerId});
        }
        rooms.Run(10);
    }
    EXPECT_NEAR(double(members[0]->frames.size() - before), 50, 2);
}

// One person can flood the server from several accounts, each in a match.
TEST(RoomSessions, ManyFloodersLeaveTheNeighboursTheirDatagrams) {
    RoomsFixture rooms;
    const auto match = rooms.Begin({50, 51});
    const auto others = rooms.Play(*match);
    std::vector<std::shared_ptr<RoomMatch>> floodersMatches;
    std::vector<MemberDevice*> flooders;
    for (int64_t player = 100; player < 120; player += 4) {
        floodersMatches.push_back(rooms.Begin({player, player + 1, player + 2, player + 3}));
        const auto members = rooms.Play(*floodersMatches.back());
        flooders.insert(flooders.end(), members.begin(), members.end());
    }
    rooms.Run(1000);
    const size_t before = others[0]->frames.size();
    for (int i = 0; i < 2000; ++i) {
        for (MemberDevice* flooder : flooders) {
            for (int each = 0; each < 20; ++each) flooder->there.Send(std::vector<uint8_t>(40), uint32_t(rooms.now));
        }
        rooms.Run(5);
    }
    EXPECT_NEAR(double(others[0]->frames.size() - before), 100, 3);
}

// The server limits what it sends to one address, even if several players there keep requesting all frames.
TEST(RoomSessions, MembersBehindOneAddressShareWhatTheServerSendsThem) {
    RoomsFixture rooms;
    const auto match = rooms.Begin({41, 7, 9, 12});
    const auto members = rooms.Play(*match);
    for (MemberDevice* member : members)
        member->Upload(41, UnlockLab{.playerId = member->playerId, .key = std::string(30'000, 'x')});
    rooms.Run(3000);
    EXPECT_EQ(CommandersIn(members[0]->frames).size(), 4u) << "a command may be longer than a usual frame";

    const auto sent = [&] {
        return members[0]->back.count + members[1]->back.count + members[2]->back.count + members[3]->back.count;
    };
    const auto before = sent();
    constexpr int Seconds = 5;
    for (int i = 0; i < 100 * Seconds; ++i) {
        for (MemberDevice* member : members) member->Send(RoomProtocol::WriteFrameRequest({41, 0, 1'000'000}));
        rooms.Run(10);
    }
    EXPECT_LT(sent() - before, 10'000 + 5'000 * Seconds);
}

TEST(RoomSessions, AMatchThatAllHaveLeftLyingIsSavedOnceTheDiskHasRoom) {
    const TemporaryFolder folder;
    RoomsFixture rooms;
    const auto match = rooms.Begin({41, 7}, GameMode::Cooperation, folder / "match");
    const auto members = rooms.Play(*match);
    {
        const FullDisk full;
        for (MemberDevice* member : members) member->Upload(41, ClickMilitaryButton{.playerId = member->playerId});
        rooms.Run(1000);
        for (MemberDevice* member : members) member->there.SetCut(true);
        rooms.Run(15'000);
        EXPECT_FALSE(exists(folder / "match")) << "it lacks the last frames";
    }
    rooms.Run(2000);
    std::vector<FrameData> frames;
    MatchJournal::Read(folder / "match", [&](const MatchEvent& event) {
        if (event.frame) frames.push_back(RoomProtocol::ReadFrame(*event.frame));
    });
    EXPECT_EQ(CommandersIn(frames).size(), 2u);
}

// A restarted server may find larger frames in the journal than it would make itself.
TEST(RoomSessions, AMatchGoesOnWithTheFramesThatItsMembersHave) {
    RoomsFixture rooms;
    const auto match = rooms.Begin({41, 7});
    match->Restore({.frame = RoomProtocol::WriteFrame({-1})});
    const SyncCommand large = {UnlockLab::Id, CommandMessage::ToBytes(UnlockLab{.key = std::string(5'000, 'x')})};
    match->Restore({.frame = RoomProtocol::WriteFrame({0, {large, large, large}})});
    match->GoOn(rooms.now);
    MemberDevice& member = rooms.EnterAs(7, *match);
    rooms.Run(500);
    member.Send(RoomProtocol::WriteFrameRequest({41, 0, 5}));
    rooms.Run(500);
    ASSERT_FALSE(member.missedFrames.empty());
    EXPECT_EQ(member.missedFrames.front().syncCommands.size(), 3u);
}

// The journal also contains notes of who has lost. They only make a restart faster.
TEST(RoomSessions, ARestartKnowsWhoHasLostABattleWithOrWithoutNotes) {
    constexpr int64_t Ann = 41, Bob = 7, Eve = 9;
    const TemporaryFolder folder;
    RoomsFixture rooms;
    const auto match = rooms.Begin({Ann, Bob, Eve}, GameMode::Battle, folder / "battle");
    const auto members = rooms.Play(*match);
    for (const int member : {1, 2}) members[member]->Upload(Ann, BuildingAdded{.playerId = members[member]->playerId});
    members[1]->Upload(Ann, BuildingDamaged{.playerId = Bob});
    rooms.Run(5000);
    members[1]->Upload(Ann, BuildingRecovered{.playerId = Bob});  // By now he has lost.
    for (int i = 0; i < 50; ++i) {
        members[0]->Upload(Ann, BuildingListRemoved{.playerId = Ann, .indexList = std::vector<TileIndex>(1000)});
        rooms.Run(500);
    }
    members[2]->Upload(Ann, BuildingDamaged{.playerId = Eve});
    rooms.Run(2000);
    ASSERT_TRUE(match->IsLost(Bob) && !match->FellAt(Bob) && match->FellAt(Eve));

    for (const bool readsNotes : {true, false}) {
        RoomMatch again({match->Room()}, rooms.settings, rooms.now);
        int notes = 0;
        MatchJournal::Read(folder / "battle", [&](MatchEvent event) {
            notes += event.notes.has_value();
            if (!readsNotes) event.notes.reset();
            again.Restore(event);
        });
        EXPECT_GT(notes, 0);
        again.GoOn(rooms.now);
        for (const int64_t player : {Ann, Bob, Eve}) {
            EXPECT_EQ(again.IsLost(player), match->IsLost(player)) << player;
            EXPECT_EQ(again.FellAt(player), match->FellAt(player)) << player;
        }
        EXPECT_GE(again.NewestFrame(), match->NewestFrame());
    }
}

// Each card would make the next one dearer for all devices.
TEST(RoomSessions, NobodyTakesCardsWithoutEnd) {
    RoomsFixture rooms;
    const auto match = rooms.Begin({41, 7});
    const auto members = rooms.Play(*match);
    for (int card = 0; card < 400; ++card) members[1]->Upload(41, AddHeroBuff{.playerId = 7, .target = "all"});
    members[0]->Upload(41, AddHeroBuff{.playerId = 41, .target = "all"});
    rooms.Run(3000);
    const std::vector<int64_t> commanders = CommandersIn(members[0]->frames);
    EXPECT_EQ(std::ranges::count(commanders, 7), 300);
    EXPECT_EQ(std::ranges::count(commanders, 41), 1);
}

TEST(RoomSessions, NobodyCanMakeTheServerKeepCommandsWithoutEnd) {
    RoomsFixture rooms;
    rooms.settings.mostCommands = 1000;
    const auto match = rooms.Begin({41, 7});
    const auto members = rooms.Play(*match);
    for (int i = 0; i < 200; ++i) members[1]->Upload(41, ClickMilitaryButton{.playerId = 7});
    rooms.Run(1000);
    members[0]->Upload(41, ClickMilitaryButton{.playerId = 41});
    rooms.Run(1000);
    const std::vector<int64_t> commanders = CommandersIn(members[0]->frames);
    EXPECT_LT(std::ranges::count(commanders, 7), 200);
    EXPECT_EQ(std::ranges::count(commanders, 41), 1);

    match->Leave(7);
    const auto next = rooms.Begin({50, 7});
    const auto nextMembers = rooms.Play(*next);
    nextMembers[1]->Upload(50, ClickMilitaryButton{.playerId = 7});
    rooms.Run(1000);
    EXPECT_THAT(CommandersIn(nextMembers[0]->frames), IsEmpty()) << "the first match still keeps his";
    match->Leave(41);
    rooms.Run(1000);
    nextMembers[1]->Upload(50, ClickMilitaryButton{.playerId = 7});
    rooms.Run(1000);
    EXPECT_THAT(CommandersIn(nextMembers[0]->frames), ElementsAre(7));
}

// Other clients name no sender in this command.
TEST(RoomSessions, AnOrderToASoldierGetsItsSender) {
    RoomsFixture rooms;
    const auto match = rooms.Begin({41, 7});
    const auto members = rooms.Play(*match);
    members[1]->Upload(41, SetSoldierTarget{.soldierId = 3, .targetIndex = {5, 7}});
    rooms.Run(1000);
    ASSERT_THAT(CommandersIn(members[0]->frames), ElementsAre(7));
    const auto hasCommands = [](const FrameData& frame) { return !frame.syncCommands.empty(); };
    const auto ordered = std::ranges::find_if(members[0]->frames, hasCommands);
    const auto order = CommandMessage::FromBytes<SetSoldierTarget>(ordered->syncCommands[0].args);
    EXPECT_EQ(order->soldierId, 3);
    EXPECT_EQ(order->targetIndex, TileIndex(5, 7));
}

TEST(RoomSessions, TheLongestOrderToASoldierStillFitsIntoAFrameWithItsSender) {
    RoomsFixture rooms;
    const auto match = rooms.Begin({41, 7});
    const auto members = rooms.Play(*match);
    SyncCommand order{SetSoldierTarget::Id};
    while (order.args.size() < INT16_MAX - 3) order.args.insert(order.args.end(), {8, 3});  // soldierId, repeated.
    members[1]->Send(RoomProtocol::WriteUpload(41, std::array{order}));
    rooms.Run(2000);
    EXPECT_THAT(CommandersIn(members[0]->frames), ElementsAre(7));
}

}  // namespace room_sessions_test
