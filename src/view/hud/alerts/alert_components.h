#pragma once

class Object;

// Adds everything that warns the player in a match. Call it when the match has its canvas.
void ShowAlerts(Object& root);
