#pragma once

class ComponentTypes;
class Handlers;

// What templates can name. Each folder has a list of its own, with RegisterAll in its *_components.cpp.
using ComponentList = void(ComponentTypes& components, Handlers& handlers);
ComponentList RegisterAdaptationComponents, RegisterAlerts, RegisterAnimationComponents, RegisterArmyHud,
    RegisterBattleCardComponents, RegisterBondComponents, RegisterBossComponents, RegisterBuildingHazards,
    RegisterBuildingHud, RegisterChoiceComponents, RegisterDialogComponents, RegisterEffectComponents,
    RegisterEndComponents, RegisterGuideComponents, RegisterInputComponents, RegisterLargeEnemyComponents,
    RegisterLayoutWidgets, RegisterMapHud, RegisterPlacingComponents, RegisterPreviewComponents,
    RegisterRenderComponents, RegisterRoomHud, RegisterScreenComponents, RegisterSettingsPanels, RegisterShotComponents,
    RegisterStartComponents, RegisterStatusComponents, RegisterTextWidgets, RegisterTransitionComponents,
    RegisterUnitComponents, RegisterWeatherComponents, RegisterWidgets;
