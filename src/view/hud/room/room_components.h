/*
 * Offers the registration of the room's components behind two forward declarations.
 */
#pragma once

class ComponentTypes;
class Handlers;

void RegisterRoomHud(ComponentTypes& components, Handlers& handlers);
