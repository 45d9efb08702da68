#pragma once

class Scope;

// The guide leads a new player through its first maps. This is the one on which it goes on, or GuideDone. It leads
// nobody who plays without an account.
inline constexpr int GuideMapCount = 3, GuideDone = -1;
int GuideProgress(Scope& scope);

// Playing them again after the end changes nothing.
void SetGuideProgress(Scope& scope, int guideMap);

// The device remembers at which server its player has finished them. A new account at another one is his, too, and is
// not led through them again, nor through the menu, and gets no hints in his first towns. For an account whose values
// have just been fetched.
void SkipKnownGuide(Scope& account);
