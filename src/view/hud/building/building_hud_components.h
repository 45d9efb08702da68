#pragma once

class ComponentTypes;
class Handlers;
class Object;

// Lets templates name them.
void RegisterBuildingHud(ComponentTypes& components, Handlers& handlers);

// What hangs over the buildings of a match: bars, marks, and what can be done to the selected one. After the canvas.
void ShowBuildingHud(Object& root);
