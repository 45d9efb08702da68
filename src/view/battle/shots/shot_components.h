#pragma once

class Object;

// Gives a match scene its weapons, their effects, and the marks of its soldiers. Camera, particles and town come first.
void ShowShots(Object& root);
