#pragma once

class ComponentTypes;
class Handlers;

// Lets templates use the components of the interface toolkit.
void RegisterToolkitComponents(ComponentTypes& components, Handlers& handlers);
