#pragma once

class ComponentTypes;
class Handlers;

// Lets templates use the engine's own components, except AudioSource.
void RegisterEngineComponents(ComponentTypes& components, Handlers& handlers);
