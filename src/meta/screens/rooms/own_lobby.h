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

// Returns the text key `usual`, or the key of a text that explains why no other player can come.
const char* AdviceAlone(const Scope& scene, const char* usual);

// The signed-in player's lobby. Without an account, shows a hint and returns null.
RoomLobby* AskLobby(Scope& scene);

// Whether `request` still waits for the server. If so, tells the player.
bool MustWaitFor(Scope& scene, const std::optional<Task<>>& request);

// The room that the player is in; null while he is leaving it.
const RoomInfo* FindRoom(Scope& scene);

// The running match that the player can go back to, or null.
const RoomInfo* FindRunningMatch(Scope& scene);

// Whether the player is the room's owner. Only the owner can start the match.
bool IsOwnRoom(Scope& scene, const RoomInfo& room);

// Opens the view of the player's room, or of his wait for opponents.
void ShowPlace(Scope& scene);

// Calls ShowPlace after a successful request, or AskToGoBack if the player is still in another match.
void ShowPlaceAfter(Scope& scene, ErrorKind outcome);

// Takes the player back to a running match. Asks him first if this device does not have his town.
Task<> GoBackToMatch(Scope& scene, RoomInfo match);

// Asks whether the player wants to go back to a running match.
Ref<NewConfirmView> AskToGoBack(Scope& scene, const RoomInfo& match);

// Calls `next`. If the player is still in a match, first asks him whether he gives it up.
void LeaveRunningMatchFor(Scope& scene, std::function<void()> next);

Ref<NewConfirmView> TellOfMissedMatch(Scope& scene, const std::optional<UserBattleInfo>& battle);
