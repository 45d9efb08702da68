#pragma once

class RoomLobby;
class Scope;

// The signed-in player's, by which the screens of this folder go; null without an account.
RoomLobby* FindLobby(Scope& scene);

// The same when the player wants something of it. Without an account it says why that cannot be.
RoomLobby* AskLobby(Scope& scene);

// Shows the room or the wait that the player is in, if any. Both go on when their view is closed.
void ShowPlace(Scope& scene);
