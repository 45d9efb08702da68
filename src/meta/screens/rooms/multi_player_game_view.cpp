/*
 * Runs the page for playing with others: it creates or joins rooms, looks for a match, offers the
 * way back to a room or a running match, and shows the player's rank and the opening hours. The
 * buttons first check the lobby or a request still under way, then ask the player where a choice
 * is needed, and then send a request whose outcome ShowPlaceAfter handles. Changes in the lobby or
 * the last match redraw the way back. The rank is fetched separately and retried until it arrives.
 */
#include "meta/screens/rooms/multi_player_game_view.h"

#include <fmt/format.h>

#include "engine/task/main_thread.h"
#include "engine/text/rich_text.h"
#include "meta/screens/rooms/own_lobby.h"
#include "meta/screens/rooms/room_input_view.h"
#include "online/backend/server_time_manager.h"
#include "online/multiplayer/last_match.h"
#include "online/multiplayer/room_lobby.h"
#include "online/player/match_player.h"
#include "sim/data/localization.h"
#include "sim/data/lookups/account_rules.h"
#include "sim/data/lookups/score_lookups.h"
#include "sim/math/math_util.h"
#include "view/resources/prefab_manager.h"
#include "view/texts/descriptions.h"
#include "view/ui/framework/screens/eui_view_manager.h"
#include "view/ui/framework/screens/ui_loading_scope.h"
#include "view/ui/widgets/basic/clock_label.h"
#include "view/ui/widgets/hints/hint_view.h"

namespace {

constexpr float LongestWait = 10;  // Seconds.

// Formats seconds after midnight as "20:05".
std::string ClockTime(int seconds) { return fmt::format("{:02}:{:02}", seconds / 3600 % 24, seconds / 60 % 60); }

// The start comes first and the end second, as the texts with the opening hours expect. An end of
// 86400 seconds is shown as "00:00", because the hours wrap at 24.
Localization::Arguments HoursOf(const Parameters& parameters) {
    return {ClockTime(parameters.BATTLE_MODE_START_TIME_DAILY), ClockTime(parameters.BATTLE_MODE_END_TIME_DAILY)};
}

bool IsAlwaysOpen(const Parameters& parameters) {
    // This is 86340 seconds, or 23:59, so hours from 00:00 to 23:59 already count as always open.
    constexpr int LastMinute = 24 * 3600 - 60;
    return parameters.BATTLE_MODE_START_TIME_DAILY <= 0 && parameters.BATTLE_MODE_END_TIME_DAILY >= LastMinute;
}

// Shows one icon for each star. If the stars do not fit in a line, shows their number instead.
std::string StarsOf(const BattleDivisionInfo& info) {
    constexpr int MostInRow = 5;
    // Up to five stars are drawn as icons. Beyond that, 7 of 10 stars become one icon with "7/10",
    // and 12 of 10 become the icon with "12".
    if (info.MaxStar <= MostInRow) return Descriptions::GetLevelStarsByLevel(info.Star, info.MaxStar);
    const std::string stars = fmt::format("{}{}", Miscs::ToSpriteName("level_star"), info.Star);
    // The highest division has no end, so a player can have more than its stars.
    return info.Star > info.MaxStar ? stars : fmt::format("{}/{}", stars, info.MaxStar);
}

}  // namespace

void MultiPlayerGameView::Created() {
    CreateRoomBtn->onClick.Listen(*this, [this] { OnClickCreateRoom(); });
    JoinRoomBtn->onClick.Listen(*this, [this] {
        if (AskLobby(GetScope())) GetScope().Need<EUIViewManager>().ShowUIView<RoomInputView>("room_input_view");
    });
    MatchBtn->onClick.Listen(*this, [this] { OnClickMatch(); });
    openAnother->onClick.Listen(*this, [this] { OpenAnotherRoom(); });
    // Passed as a function, because the lock icon in the text depends on the current time.
    MatchTimeRange->GetObject().Get<ClockLabel>()->Follow([this] { return OpeningHours(); });
    // Shows an unknown rank until FetchBattleInfo has an answer.
    ShowDivision({});
}

void MultiPlayerGameView::Started() {
    if (const Ref<UIAnimation> animation = GetObject().Get<UIAnimation>()) animation->PlayBornAnimation();
    ShowPlace(GetScope());
    RoomLobby* lobby = FindLobby(GetScope());
    // Everything below needs the lobby, and FetchBattleInfo uses it without a check of its own.
    if (!lobby) return;
    lobby->OnChanged.Listen(*this, [this] { ShowWayBack(); });
    PlayerScope(GetScope()).Need<LastMatch>().OnChanged.Listen(*this, [this] { ShowWayBack(); });
    // The listeners react to later changes, so the present state is drawn once here.
    ShowWayBack();
    lobby->CheckMatchingGaming();
    FetchBattleInfo();
}

// A room takes precedence over a running match. The button for another room appears just when
// there is a running match but no room, since the main button then leads back to the match.
void MultiPlayerGameView::ShowWayBack() const {
    const RoomInfo *room = FindRoom(GetScope()), *running = FindRunningMatch(GetScope());
    openAnother->GetObject().SetActive(!room && running);
    if (room) {
        openTitle->SetKey("rooms_back_title", {fmt::format("{}", room->RoomId)});
        // Someone else's room gets the general text. For the player's own room, the text depends
        // on whether others can come.
        openText->SetKey(!IsOwnRoom(GetScope(), *room) ? "rooms_back_text"
                         : CanOthersCome(GetScope())   ? "rooms_advice_owner"
                                                       : "rooms_open_text_alone");
        openLabel->SetKey("rooms_back_button");
    } else if (running) {
        openTitle->SetKey("rooms_running_title");
        openText->SetKey("rooms_running_text");
        openLabel->SetKey("rooms_go_back");
    } else {
        openTitle->SetKey("rooms_open");
        openText->SetKey(CanOthersCome(GetScope()) ? "rooms_open_text" : "rooms_open_text_alone");
        openLabel->SetKey("rooms_open_button");
    }
}

// Repeats until it succeeds. Only the first attempt shows the loading window.
Task<> MultiPlayerGameView::FetchBattleInfo() {
    constexpr double Pause = 3;
    // An optional, so that the window can be removed before the coroutine ends. Whether it still
    // holds a value also tells the first attempt from the later ones.
    std::optional<UILoadingScope> loading(std::in_place, GetScope(), LongestWait);
    for (;;) {
        const auto info = co_await FindLobby(GetScope())->FetchBattleInfo(loading ? Hints::Shown : Hints::Hidden);
        // Removed after a failure too, so that the player can use the page while the attempts go
        // on.
        loading.reset();
        if (info.Succeeded()) co_return ShowDivision(info.reply);
        co_await GetScope().Need<MainThread>().Delay(Pause);
    }
}

void MultiPlayerGameView::ShowDivision(const std::optional<UserBattleInfo>& info) {
    const auto& texts = GetScope().Need<Localization>();
    auto& icons = GetScope().Need<PrefabManager>();
    if (!info) {
        MatchScoreText->SetKey("rooms_rank_unknown");
        // The index -1 asks for the icon of an unknown division.
        return divisionIcon->SetSprite(icons.GetDivisionIconSprite(-1));
    }
    const BattleDivisionInfo division = GetBattleDivisionInfoByScore(GetScope().Need<Configurator>(), info->Score);
    // Both numbers count from 0, while the name and the numeral count from 1: subdivision 0 is
    // shown as "I". The icon below is looked up by the division as it is.
    MatchScoreText->SetText(fmt::format("{} {} {}", texts.GetDivisionNameByDivision(division.Division + 1),
                                        MathUtil::IntToRoman(division.SubDivision + 1), StarsOf(division)));
    divisionIcon->SetSprite(icons.GetDivisionIconSprite(division.Division));
}

// The opening hours as text. While matches are closed, it begins with a lock icon.
std::string MultiPlayerGameView::OpeningHours() const {
    const auto& texts = GetScope().Need<Localization>();
    const Parameters& parameters = GetScope().Need<Configurator>().GetParameters();
    if (IsAlwaysOpen(parameters)) return texts.GetLocalizedStr("text_always_open");
    const std::string hours = texts.GetLocalizedStr("text_opening_time", HoursOf(parameters));
    return IsMatchOpening() ? hours : Miscs::ToSpriteName("lock") + ' ' + hours;
}

bool MultiPlayerGameView::IsMatchOpening() const {
    // While the server's time is unknown, matches count as closed.
    const auto* clock = GetScope().Find<ServerTimeManager>();
    const Parameters& parameters = GetScope().Need<Configurator>().GetParameters();
    // The leading colons call the free function. Without them, the name would mean this method,
    // which takes no arguments.
    return clock && ::IsMatchOpening(parameters, clock->GetCurrentTimeStamp(), clock->GetZoneOffsetSec());
}

// A player who is already in a room is taken there, and one with a running match goes back to it.
// Just a player with neither is asked about a new room.
void MultiPlayerGameView::OnClickCreateRoom() {
    if (!AskLobby(GetScope()) || MustWaitFor(GetScope(), _request)) return;
    if (FindRoom(GetScope())) return ShowPlace(GetScope());
    const RoomInfo* running = FindRunningMatch(GetScope());
    if (!running) return AskForStrangers();
    // Kept, like the other requests, so that MustWaitFor can check it at the next tap.
    _request = GoBackToMatch(GetScope(), *running);
}

// Opens another room, once the player has agreed to give up a running match.
void MultiPlayerGameView::OpenAnotherRoom() {
    if (MustWaitFor(GetScope(), _request)) return;
    // The callback may run after the player has answered, when this view may be gone, so it checks
    // its reference first.
    LeaveRunningMatchFor(GetScope(), [self = Ref(*this)] {
        if (self) self->AskForStrangers();
    });
}

void MultiPlayerGameView::AskForStrangers() {
    // If others cannot come, the question about strangers would be pointless, so the room is
    // created as not findable.
    if (!CanOthersCome(GetScope())) return CreateRoom(false);
    // A second tap does not put another question over one that is still open.
    if (_question && !_question->IsClosed()) return;
    const auto& texts = GetScope().Need<Localization>();
    const auto answer = [self = Ref(*this)](bool findable) {
        return [self, findable] {
            if (self) self->CreateRoom(findable);
        };
    };
    // Both buttons create a room. The cancel button does not give up but chooses a room for
    // friends, which strangers cannot find.
    _question = GetScope().Need<EUIViewManager>().ShowConfirmView({
        .content = texts.Translate("新房间是否允许陌生人加入？"),
        .confirmCall = answer(true),
        .cancelCall = answer(false),
        .confirmText = texts.GetLocalizedStr("rooms_for_all"),
        .cancelText = texts.GetLocalizedStr("rooms_for_friends"),
        .canClose = true,
    });
}

void MultiPlayerGameView::CreateRoom(bool findable) {
    if (RoomLobby* lobby = AskLobby(GetScope())) _request = ShowPlaceAfter(lobby->CreateRoom(findable));
}

void MultiPlayerGameView::OnClickMatch() {
    RoomLobby* lobby = AskLobby(GetScope());
    if (!lobby || MustWaitFor(GetScope(), _request)) return;
    // Checked before the opening hours, because the advice about the own server applies at any
    // time of day.
    if (!CanOthersCome(GetScope())) {
        const std::string advice = GetScope().Need<Localization>().GetLocalizedStr("rooms_advice_own_server");
        GetScope().Need<EUIViewManager>().ShowConfirmView({.content = advice, .hideCancel = true});
        return;
    }
    // Checked before the player is asked to leave a running match, so nobody gives one up for a
    // search that cannot start.
    if (!IsMatchOpening())
        return HintView::ShowHint(GetScope(), "text_opening_time_hints",
                                  HoursOf(GetScope().Need<Configurator>().GetParameters()));
    LeaveRunningMatchFor(GetScope(), [self = Ref(*this)] {
        // Asks for the lobby again instead of capturing the pointer from above, which may be out
        // of date when the callback runs.
        if (RoomLobby* own = self ? AskLobby(self->GetScope()) : nullptr)
            self->_request = self->ShowPlaceAfter(own->Match());
    });
}

// Shared by creating a room and looking for a match: the loading window stays until the request is
// answered, and the free function of the same name then handles the result, whether success or
// error.
Task<> MultiPlayerGameView::ShowPlaceAfter(Task<ErrorKind> request) {
    const UILoadingScope loading(GetScope(), LongestWait);
    const ErrorKind error = co_await request;
    ::ShowPlaceAfter(GetScope(), error);
}
