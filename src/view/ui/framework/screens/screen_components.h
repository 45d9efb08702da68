/*
 * Declares the function that registers the components of the screens.
 */
#pragma once

class ComponentTypes;
class Handlers;

void RegisterScreenComponents(ComponentTypes& components, Handlers& handlers);
