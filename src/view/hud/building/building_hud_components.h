#pragma once

class Object;

// Adds the bars, marks and buttons over buildings to the scene of `root`. Call AddOverlayCanvas first.
void ShowBuildingHud(Object& root);
