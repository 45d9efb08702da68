#pragma once

struct Folders;

// Whether the player's folder has less than 1 MiB of free space. Each caller shows its own message.
bool IsDiskFull(const Folders& folders);
