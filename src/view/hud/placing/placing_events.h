#pragma once

#include "engine/event/event_bus.h"
#include "sim/building/placement_rules.h"
#include "sim/match/building_requests.h"

// Events on the scene's bus, about confirming or cancelling the placement of a building.

struct OnDisableConfirmBtnArg {
    OrderedSet<BuildingFailedError::ReasonType> ReasonDic;
    ResourceShortage LackingResList;
    std::string otherReason;  // Shown if ReasonDic and LackingResList are empty.
};
struct ON_DISABLE_BPH_CONFIRM_BTN : EventWith<const OnDisableConfirmBtnArg> {};
struct ON_ENABLE_BPH_CONFIRM_BTN : EventWithout {};

struct ON_DISABLE_BPH_CANCEL_BTN : EventWithout {};
struct ON_ENABLE_BHP_CANCEL_BTN : EventWithout {};

struct ON_CONFIRM_BUILD_BUILDING : EventWithout {};
struct ON_CANCEL_BUILD_BUILDING : EventWithout {};
