/*
 * Fills the screens around shared games: the online page, rooms, waiting for a match, loading and
 * playback. Rooms and player cards draw on one fixed list of four members. Several samples first
 * show the normal state and then replace a single text, so they differ from it in just that point.
 * The playback samples type into the input field and call the handler that reads it.
 */
#include "meta/screens/rooms/match_wait_view.h"
#include "meta/screens/rooms/multi_player_game_view.h"
#include "meta/screens/rooms/playback_view.h"
#include "meta/screens/rooms/room_info_view.h"
#include "meta/screens/rooms/room_input_view.h"
#include "online/loading/loading_manager.h"
#include "screen_sheet/samples/sample_lists.h"

namespace {

constexpr int64_t SamplePlayerId = 7;  // As in SignInSample.

// The order matters, because samples pick members by index and rooms take them from the front. The
// first is the sample player. The others bring a negative rank, level 0, markup in a name, the
// widest name, and Arabic script with an emoji.
const std::vector<LoadingManager::RoomPlayerInfo> RoomMembers = {
    {.PlayerId = SamplePlayerId,
     .DivisionRank = 4,
     .Level = 12,
     .HeadIconIndex = 0,
     .Name = "Old Tom of the Hill",
     .HeroId = 0},
    {.PlayerId = 31, .DivisionRank = -1, .Level = 0, .HeadIconIndex = 3, .Name = "<b>七个汉字", .HeroId = 1},
    {.PlayerId = 1204, .DivisionRank = 6, .Level = 104, .HeadIconIndex = 7, .Name = WidestName, .HeroId = 2},
    {.PlayerId = 5, .DivisionRank = 1, .Level = 3, .HeadIconIndex = 5, .Name = "دان 🙂", .HeroId = 0}};

template <int Score>
void ShowOnlinePage(Object& page) {
    page.Get<MultiPlayerGameView>()->ShowDivision(UserBattleInfo{.Score = Score});
}

template <int OpenRooms>
void ShowCount(Object& view) {
    view.Get<RoomInputView>()->ShowCount(OpenRooms);
}

// `Members` may be at most 4, the size of the list above. The sample player owns the room by
// default; ShowRoom<3, 31> makes the second member the owner, so the sample player is a guest.
template <int Members, int64_t Owner = SamplePlayerId>
void ShowRoom(Object& view) {
    // The owner's id also serves as the room's id.
    RoomInfo room = {.RoomId = Owner, .Difficulty = 1, .DifficultyLevel = 2};
    for (int member = 0; member < Members; ++member)
        room.PlayerList.push_back({.PlayerId = RoomMembers[size_t(member)].PlayerId});
    const auto screen = view.Get<RoomInfoView>();
    // The room carries only player ids. Show must come first, since the loop below then finds a
    // card for each member in the holder and gives it name, level and rank.
    screen->Show(room);
    for (int member = 0; member < Members; ++member)
        screen->Holder->Child(member)->Get<PlayerCard>()->SetPlayerInfo(RoomMembers[size_t(member)]);
}

// Replaces the advice after the room is shown, so the text for an own server stays visible.
void ShowRoomNobodyReaches(Object& view) {
    ShowRoom<1>(view);
    view.Get<RoomInfoView>()->adviceText->SetKey("rooms_advice_own_server");
}

void ShowMember(Object& card) { card.Get<PlayerCard>()->SetPlayerInfo(RoomMembers[0]); }
// Uses the member with the widest name, so the progress appears on the tightest card.
void ShowLoading(Object& card) {
    card.Get<PlayerCard>()->SetPlayerInfo(RoomMembers[2]);
    card.Get<PlayerCard>()->SetLoadingProgress(45);
}

void ShowRecord(Object& view) {
    const auto screen = view.Get<PlaybackView>();
    const MatchSetup setup = {
        .players = {{.PlayerId = SamplePlayerId, .Name = "Old Tom"}, {.PlayerId = 31, .Name = "Ann"}},
        .localPlayerId = SamplePlayerId};
    // The record is written by ToText and not kept as a literal, so it follows the format if that
    // changes. It holds a single frame but states a length of 7'425.
    screen->Input->SetText(MatchRecord{.setup = setup, .frames = {{.step = Fix(1)}}, .frameCount = 7'425}.ToText());
    screen->OnSetPlayBack();
}
void ShowBadText(Object& view) {
    // An ordinary sentence that is no record, so the handler has to deal with text it can't read.
    view.Get<PlaybackView>()->Input->SetText("Dear Ann, the record is");
    view.Get<PlaybackView>()->OnSetPlayBack();
}

void ShowCutOffWait(Object& view) {
    view.Get<MatchWaitView>()->Show(37, 1, 6);
    // Set after Show, so that it replaces the advice of a normal wait.
    view.Get<MatchWaitView>()->adviceText->SetKey("连接已断开，正在重新连接…");
}

}  // namespace

SampleList RoomsSamples() {
    return {
        {"match_view", [](Object& view) { view.Get<MatchWaitView>()->Show(37, 2, 6); }},
        {"match_view:cut_off", ShowCutOffWait},
        {"multi_player_game_view", ShowOnlinePage<23>},
        {"multi_player_game_view:top", ShowOnlinePage<107>},
        {"playback_view:bad", ShowBadText},
        {"playback_view:set", ShowRecord},
        {"room_info_view", ShowRoom<1>},
        {"room_info_view:full", ShowRoom<4>},
        {"room_info_view:guest", ShowRoom<3, 31>},
        {"room_info_view:own_server", ShowRoomNobodyReaches},
        {"room_input_view", ShowCount<12>},
        {"room_input_view:empty", ShowCount<0>},
        {"user_info_cell", ShowMember},
        {"user_info_cell:loading", ShowLoading},
    };
}
