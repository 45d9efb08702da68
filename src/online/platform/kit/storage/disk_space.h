#pragma once

struct Folders;

// Whether the player's folder has less than 1 MiB of free space.
bool IsDiskFull(const Folders& folders);
