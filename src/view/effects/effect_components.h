#pragma once

class ComponentTypes;

// What templates may name of this folder.
void RegisterEffectComponents(ComponentTypes& components);
