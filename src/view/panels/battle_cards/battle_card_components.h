#pragma once

class ComponentTypes;

void RegisterBattleCardComponents(ComponentTypes& components);
