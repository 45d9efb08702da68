#pragma once

#include "view/ui/widgets/preview/ui_camera_controller_base.h"

// Shows an item's model with a fitting angle and background. False if the item has no model.
bool ShowItem(UICameraControllerBase& preview, int itemId);

void ShowTreasureBox(UICameraControllerBase& preview, int quality);
