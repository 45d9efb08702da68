#pragma once

class Object;

// What hangs over the buildings of a match: bars, marks, and what can be done to the selected one. After the canvas.
void ShowBuildingHud(Object& root);
