#pragma once

#include "view/ui/widgets/preview/ui_camera_controller_base.h"

// Shows an item's model with a fitting angle and background: a card's unit or building, money, or a treasure box. False
// if the item has no model.
bool ShowItem(UICameraControllerBase& preview, int itemId);

// Shows the model of a treasure box of this quality.
void ShowTreasureBox(UICameraControllerBase& preview, int quality);
