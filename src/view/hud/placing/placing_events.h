#pragma once

#include "engine/event/event_bus.h"
#include "sim/building/placement_rules.h"
#include "sim/match/building_requests.h"

// Whether the player can confirm the place that he has chosen for a building, for the buttons that let him. A lesson
// raises them, too. All on the scene's bus.

struct OnDisableConfirmBtnArg {
    OrderedSet<BuildingFailedError::ReasonType> ReasonDic;  // With the headline first.
    ResourceShortage LackingResList;
    std::string otherReason;  // A text for when neither tells.
};
struct ON_DISABLE_BPH_CONFIRM_BTN : EventWith<const OnDisableConfirmBtnArg> {};
struct ON_ENABLE_BPH_CONFIRM_BTN : EventWithout {};

// Whether the player can give up the building that is being placed.
struct ON_DISABLE_BPH_CANCEL_BTN : EventWithout {};
struct ON_ENABLE_BHP_CANCEL_BTN : EventWithout {};

// What the player does with the building that he is placing.
struct ON_CONFIRM_BUILD_BUILDING : EventWithout {};
struct ON_CANCEL_BUILD_BUILDING : EventWithout {};
