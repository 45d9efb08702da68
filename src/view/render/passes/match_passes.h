#pragma once

class Object;

// Adds ambient occlusion, outlines and a weather's hot air to a match's camera, as the player's settings say. With a
// software renderer they stay off until the player chooses his own picture settings.
void AddMatchPasses(Object& camera);
