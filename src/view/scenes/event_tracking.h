#pragma once

class Scope;

// Passes on to the analytics what the interface and the match tell of the player, on the bus of each.
void TrackInterface(Scope& app);
void TrackMatch(Scope& scene);
