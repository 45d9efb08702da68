#pragma once

class ComponentTypes;
class Handlers;

// What templates may name of this folder.
void RegisterArmyHud(ComponentTypes& components, Handlers& handlers);
