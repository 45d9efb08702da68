#pragma once

class Scope;

// The guide leads a new player through its first maps. This is the one on which it goes on, or GuideDone. It leads
// nobody who plays without an account.
inline constexpr int GuideMapCount = 3, GuideDone = -1;
int GuideProgress(Scope& scope);

// Notes on which map the guide goes on. Playing its maps again after the end changes nothing.
void SetGuideProgress(Scope& scope, int guideMap);

// Spares a new account the guide when the player of this device has finished it at another server: its maps, its way
// through the menu, and the hints in the first towns. For an account whose values have just been fetched.
void SkipKnownGuide(Scope& account);
