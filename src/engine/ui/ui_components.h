#pragma once

class ComponentTypes;
class Handlers;

// What templates may name of the toolkit.
void RegisterToolkitComponents(ComponentTypes& components, Handlers& handlers);
