/*
 * Declares the call that registers the end panels' components.
 */
#pragma once

class ComponentTypes;
class Handlers;

void RegisterEndComponents(ComponentTypes& components, Handlers& handlers);
