#pragma once

#include <functional>
#include <optional>

#include "engine/task/task.h"
#include "online/backend/error_kind.h"
#include "online/backend/room_messages.h"
#include "view/ui/framework/screens/new_confirm_view.h"

class RoomLobby;

// The signed-in player's lobby, by which the screens of this folder go; null without an account.
RoomLobby* FindLobby(Scope& scene);

// Whether this server has other players: not the one inside the game.
bool CanOthersCome(const Scope& scene);

// What there is to say while the player waits alone: `usual`, unless nobody can ever come.
const char* AdviceAlone(const Scope& scene, const char* usual);

// The lobby, for something that the player wants. Without an account it says why that cannot be.
RoomLobby* AskLobby(Scope& scene);

// Whether that way still waits for the server, perhaps for longer than its loading window. Then it tells the player.
bool MustWaitFor(Scope& scene, const std::optional<Task<>>& way);

// The room that the player is in; null while he is leaving it.
const RoomInfo* FindRoom(Scope& scene);

// The match that runs without the player, and that he can go back to; null without one.
const RoomInfo* FindRunningMatch(Scope& scene);

// Whether the player has opened it, and so begins the match.
bool IsOwnRoom(Scope& scene, const RoomInfo& room);

// Shows the room or the wait that the player is in, if any, unless he is leaving it.
void ShowPlace(Scope& scene);

// Shows where a way has led the player: into a room, into a wait, or to the question whether he goes back to his match.
void ShowPlaceAfter(Scope& scene, ErrorKind way);

// Leads into a match that runs without the player. He is asked first if he would lose his town there, and whether to
// try again if it fails.
Task<> GoBackToMatch(Scope& scene, RoomInfo match);

// Asks whether the player wants to go back to a match that runs without him. He can do it later, too, on the page of
// matches with others.
Ref<NewConfirmView> AskToGoBack(Scope& scene, const RoomInfo& match);

// Takes a way into another match. If the player would give up one that still runs, he is asked first.
void LeaveRunningMatchFor(Scope& scene, std::function<void()> way);

// Tells the player that a match has ended before he came back.
Ref<NewConfirmView> TellOfMissedMatch(Scope& scene, const std::optional<UserBattleInfo>& battle);
