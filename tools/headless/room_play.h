#pragma once

class Options;

// Plays a match in a room of a server, in real time, as a guest of its own. Gives the program's exit code.
int PlayInRoom(const Options& options);
