#pragma once

class ComponentTypes;

void RegisterMapHud(ComponentTypes& components);
