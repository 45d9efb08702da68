#pragma once

class ComponentTypes;
class Handlers;

// Each of these functions registers a group of components, so that templates can name them. Most are in the
// *_components.cpp of a folder.
using ComponentList = void(ComponentTypes& components, Handlers& handlers);
ComponentList RegisterAdaptationComponents, RegisterAlerts, RegisterAnimationComponents, RegisterArmyHud,
    RegisterBattleCardComponents, RegisterBondComponents, RegisterBossComponents, RegisterBuildingHazards,
    RegisterBuildingHud, RegisterChoiceComponents, RegisterDialogComponents, RegisterEffectComponents,
    RegisterEndComponents, RegisterGuideComponents, RegisterInputComponents, RegisterLargeEnemyComponents,
    RegisterLayoutWidgets, RegisterMapHud, RegisterPlacingComponents, RegisterPreviewComponents,
    RegisterRenderComponents, RegisterRoomHud, RegisterScreenComponents, RegisterSettingsPanels, RegisterShotComponents,
    RegisterStartComponents, RegisterStatusComponents, RegisterTextWidgets, RegisterTransitionComponents,
    RegisterUnitComponents, RegisterWeatherComponents, RegisterWidgets;
