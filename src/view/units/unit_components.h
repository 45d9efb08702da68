#pragma once

class ComponentTypes;
class Handlers;

// Lets templates name the components of this folder, and their handlers.
void RegisterUnitComponents(ComponentTypes& components, Handlers& handlers);
