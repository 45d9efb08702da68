#pragma once

#include <vector>

#include "engine/event/event_bus.h"
#include "sim/building/building_dao.h"

class GuideMark;

// Events about the interface. They are raised on the scene's event bus.

struct ON_BUILDING_SELECTED : EventWith<const BuildingDao> {};
struct ON_BUILDING_UNSELECTED : EventWith<const BuildingDao> {};

struct PlaceHolderArg {
    const BuildingConfig& config;
    TileIndex index;
};
struct ENTER_BUILDING_PLACE_HOLDER : EventWith<const PlaceHolderArg> {};
// The game has checked whether the building can be built at this place.
struct UPDATE_BUILDING_PLACE_HOLDER : EventWith<const PlaceHolderArg> {};
// The placement has ended, or the player starts to draw a wall.
struct EXIT_BUILDING_PLACE_HOLDER : EventWithout {};

struct WALL_PLACE_HOLDER_CHANGED : EventWith<const std::vector<TileIndex>> {};  // All pieces so far, in order.
struct HIDE_WALL_PLACE_HOLDER : EventWithout {};

struct SHOW_FOG_SEARCH_CONFIRM_VIEW : EventWithout {};
struct HIDE_FOG_SEARCH_CONFIRM_VIEW : EventWithout {};

struct ON_DRAG_MINI_MAP : EventWithout {};  // The drag has ended.
struct ON_CLICK_MINI_MAP : EventWithout {};
struct ENLARGE_MINI_MAP : EventWithout {};
struct SHRINK_MINI_MAP : EventWithout {};
struct MiniMapStateArg {
    bool isEnlarged = false;
};
struct GRAB_MINIMAP_STATE : EventWith<MiniMapStateArg> {};

struct OPEN_BUILDING_SELECT_PANEL : EventWithout {};
struct CLOSE_BUILDING_PANEL : EventWithout {};

struct MILITARY_BTN_ACTIVE : EventWithout {};
struct MILITARY_BTN_INACTIVE : EventWithout {};

struct ON_ADD_GUIDE_MARK : EventWith<GuideMark> {};
struct ON_REMOVE_GUIDE_MARK : EventWith<GuideMark> {};
struct ON_CLICK_GUIDE_MARK : EventWith<GuideMark> {};
struct ON_GUIDE_MARK_INTERACT_CHANGE : EventWith<GuideMark> {};
