#pragma once

class ComponentTypes;

// Lets templates name the engine's own components.
void RegisterEngineComponents(ComponentTypes& components);
