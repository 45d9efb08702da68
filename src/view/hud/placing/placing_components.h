#pragma once

class ComponentTypes;
class Handlers;

void RegisterPlacingComponents(ComponentTypes& components, Handlers& handlers);
