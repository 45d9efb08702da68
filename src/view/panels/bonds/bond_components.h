#pragma once

class ComponentTypes;

void RegisterBondComponents(ComponentTypes& components);
