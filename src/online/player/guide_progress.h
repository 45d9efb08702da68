#pragma once

class Scope;

// The guide leads a new player through its first maps. This is the one on which it goes on, or GuideDone. It leads
// nobody who plays without an account.
inline constexpr int GuideMapCount = 3, GuideDone = -1;
int GuideProgress(Scope& scope);

// Playing them again after the end changes nothing.
void SetGuideProgress(Scope& scope, int guideMap);
