#pragma once

class ComponentTypes;
class Handlers;
class Object;

// What templates may name of this folder.
void RegisterAlerts(ComponentTypes& components, Handlers& handlers);

// What warns the player in a match, once its canvas is there.
void ShowAlerts(Object& root);
