#pragma once

class Object;

// Adds weapons, their effects and soldiers' marks to a match scene. Needs its camera, particles and town.
void ShowShots(Object& root);
