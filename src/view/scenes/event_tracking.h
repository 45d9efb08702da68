#pragma once

class Scope;

// Send the events of the interface and of the match to the analytics.
void TrackInterface(Scope& app);
void TrackMatch(Scope& scene);
