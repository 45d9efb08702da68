#pragma once

class ComponentTypes;

void RegisterChoiceComponents(ComponentTypes& components);
