#pragma once

// A battle of fewer than four players begins so many seconds after the last of them has come: friends need not press in
// the same moment.
inline constexpr int SecondsForFriends = 8;
