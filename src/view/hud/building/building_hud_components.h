#pragma once

class Object;

// Adds what hangs over buildings: bars, marks, and the buttons of the selected one. Call it after the canvas is made.
void ShowBuildingHud(Object& root);
