/*
 * Declares the registration functions of the view, one to a group, for whoever fills the
 * registries of components and handlers. A definition must have exactly the parameters of
 * ComponentList, or it is a different overload and the program does not link.
 */
#pragma once

// The names suffice here, as the registries are passed by reference only.
class ComponentTypes;
class Handlers;

// Each function registers a group of components, so that templates can name them.
using ComponentList = void(ComponentTypes& components, Handlers& handlers);
// ComponentList is a function type, so these are functions, not variables.
ComponentList RegisterAdaptationComponents, RegisterAlerts, RegisterAnimationComponents, RegisterArmyHud,
    RegisterBattleCardComponents, RegisterBondComponents, RegisterBossComponents, RegisterBuildingHazards,
    RegisterBuildingHud, RegisterChoiceComponents, RegisterDialogComponents, RegisterEffectComponents,
    RegisterEndComponents, RegisterGuideComponents, RegisterInputComponents, RegisterLargeEnemyComponents,
    RegisterLayoutWidgets, RegisterMapHud, RegisterPlacingComponents, RegisterPreviewComponents,
    RegisterRenderComponents, RegisterRoomHud, RegisterScreenComponents, RegisterSettingsPanels, RegisterShotComponents,
    RegisterStartComponents, RegisterStatusComponents, RegisterTextWidgets, RegisterTransitionComponents,
    RegisterUnitComponents, RegisterWeatherComponents, RegisterWidgets;
