#pragma once

class ComponentTypes;

// What templates may name of this folder.
void RegisterAdaptationComponents(ComponentTypes& components);
