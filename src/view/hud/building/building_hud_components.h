#pragma once

class Object;

// Adds the bars, marks and buttons over buildings. Needs the match's canvas.
void ShowBuildingHud(Object& root);
