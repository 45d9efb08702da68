#pragma once

#include "view/ui/widgets/preview/ui_camera_controller_base.h"

// Shows an item's model with a fitting angle and background: a card's unit or building, money, or a treasure box. False
// if the item has no model.
bool ShowItem(UICameraControllerBase& preview, int itemId);

// A treasure box of any quality.
void ShowTreasureBox(UICameraControllerBase& preview, int quality);
