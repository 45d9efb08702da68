#pragma once

class Scope;
class UserRemoteDataUtils;

// The guide leads a new player through its first maps.
inline constexpr int GuideMapCount = 3, GuideDone = -1;

// The map on which it goes on, or GuideDone.
int NextGuideMap(const UserRemoteDataUtils& remote);

// Notes that the player of this device knows the game, and from which server.
void RememberFinishedGuide(Scope& account);

// Spares a new account the guide when the player of this device has finished it at another server: its maps, its way
// through the menu, and the hints in the first towns. For an account whose values have just been fetched.
void SkipKnownGuide(Scope& account);
