#pragma once

class ComponentTypes;
class Handlers;

// Bars, sliders, tips, flying icons and followers.
void RegisterWidgets(ComponentTypes& components, Handlers& handlers);
