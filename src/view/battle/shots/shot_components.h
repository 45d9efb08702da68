#pragma once

class ComponentTypes;
class Object;

// Lets templates name the components of weapons and their effects.
void RegisterShotComponents(ComponentTypes& components);

// Gives a match scene its weapons, their effects, and the marks of its soldiers. Camera, particles and town come first.
void ShowShots(Object& root);
