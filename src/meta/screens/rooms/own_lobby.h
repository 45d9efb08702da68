#pragma once

#include <functional>
#include <optional>

#include "engine/task/task.h"
#include "online/backend/error_kind.h"
#include "online/backend/room_messages.h"
#include "view/ui/framework/screens/new_confirm_view.h"

class RoomLobby;

// The signed-in player's lobby; null without an account.
RoomLobby* FindLobby(Scope& scene);

// False for the server inside the game, which has no other players.
bool CanOthersCome(const Scope& scene);

// The advice for a player who waits alone: `usual`, unless no other player can ever come.
const char* AdviceAlone(const Scope& scene, const char* usual);

// The lobby, for an action of the player. Without an account, shows a hint and returns null.
RoomLobby* AskLobby(Scope& scene);

// Whether the request `way` still waits for the server. If so, tells the player.
bool MustWaitFor(Scope& scene, const std::optional<Task<>>& way);

// The room that the player is in; null while he is leaving it.
const RoomInfo* FindRoom(Scope& scene);

// Whether the player has opened this room. If so, it is he who begins the match.
const RoomInfo* FindRunningMatch(Scope& scene);

// Whether the player has opened the room, so that he begins the match.
bool IsOwnRoom(Scope& scene, const RoomInfo& room);

// Opens the view of the player's room, or of his wait for opponents. Does nothing if he has neither or is leaving it.
void ShowPlace(Scope& scene);

// Shows the result of a request: a room, the wait for opponents, or the question whether to go back to a match.
void ShowPlaceAfter(Scope& scene, ErrorKind way);

// Leads into a match that runs without the player. If he would lose his town there, he is asked first.
Task<> GoBackToMatch(Scope& scene, RoomInfo match);

// Asks whether the player wants to go back to a match that runs without him.
Ref<NewConfirmView> AskToGoBack(Scope& scene, const RoomInfo& match);

// Calls `way`, which leads into another match. If the player would give up a running match, he is asked first.
void LeaveRunningMatchFor(Scope& scene, std::function<void()> way);

Ref<NewConfirmView> TellOfMissedMatch(Scope& scene, const std::optional<UserBattleInfo>& battle);
