#pragma once

class Object;

// Gives a match's camera its ambient occlusion and its outline, each on while its setting is, and the hot air that a
// weather may ask for. A software renderer draws them only for a player who has made his own settings: no preset spends
// its time on them.
void AddMatchPasses(Object& camera);
