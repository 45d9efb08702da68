#pragma once

struct Folders;

// Whether the player's folder has no room left. Whoever meets a full disk says so in words of his own, or in none.
bool IsDiskFull(const Folders& folders);
