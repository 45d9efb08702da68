#pragma once

class Object;

// Makes a match scene show flying weapons, battle effects, and marks where soldiers are going. The scene must already
// have its camera, particles and buildings.
void ShowShots(Object& root);
