#pragma once

class Object;

// Adds weapons, their effects and soldiers' marks to a match scene.
// The scene must already have its camera, particles and buildings.
void ShowShots(Object& root);
