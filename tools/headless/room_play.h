#pragma once

class Options;

// Plays a match in a room of a server, in real time, as a guest. Returns the program's exit code.
int PlayInRoom(const Options& options);
