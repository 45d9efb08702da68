#pragma once

class ComponentTypes;

// What templates may name of the toolkit.
void RegisterToolkitComponents(ComponentTypes& components);
