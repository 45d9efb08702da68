#pragma once

class ComponentTypes;

void RegisterTransitionComponents(ComponentTypes& components);
