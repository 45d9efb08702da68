#pragma once

class ComponentTypes;

void RegisterEndComponents(ComponentTypes& components);
