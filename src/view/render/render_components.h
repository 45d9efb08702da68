/*
 * Declares the registration of the render components without including their headers.
 */
#pragma once

class ComponentTypes;

void RegisterRenderComponents(ComponentTypes& components);
