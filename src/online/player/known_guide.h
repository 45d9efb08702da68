#pragma once

class Scope;
class UserRemoteDataUtils;

// The guide leads a new player through his first maps.
inline constexpr int GuideMapCount = 3, GuideDone = -1;

// The next map of the guide, or GuideDone.
int NextGuideMap(const UserRemoteDataUtils& remote);

// Remembers on this device that the player knows the game, and on which server he learned it.
void RememberFinishedGuide(Scope& account);

// Skips the guide if this device's player first finished it on another server, and has not begun it here. Call it after
// fetching the account's values.
void SkipKnownGuide(Scope& account);
