/*
 * Declares the registration of the animation components, with ComponentTypes only
 * forward-declared.
 */
#pragma once

class ComponentTypes;

void RegisterAnimationComponents(ComponentTypes& components);
