/*
 * Matches each hide in Created with a show in Destroyed, so `signs` and `forBuilding` must stay
 * the same while the object exists.
 */
#include "view/ui/framework/screens/hud_stands_back.h"

#include "engine/base/scope.h"
#include "view/ui/framework/screens/ui_view_system.h"

void HudStandsBack::Created() {
    for (const MutexUIType sign : signs) UIMutexHideHandler::MutexHideUI(GetScope(), sign);
    if (forBuilding) GetScope().Need<UIViewSystem>().EnterBuildUIState();
}

void HudStandsBack::Destroyed() {
    for (const MutexUIType sign : signs) UIMutexHideHandler::MutexShowUI(GetScope(), sign);
    if (forBuilding) GetScope().Need<UIViewSystem>().ExitBuildUIState();
}
