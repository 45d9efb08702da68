#pragma once

#include "view/ui/widgets/preview/ui_camera_controller_base.h"

// Shows an item as the thing that it stands for, turned and lit as its kind wants it: a card's unit or building, money,
// a treasure box. False for one that has no model.
bool ShowItem(UICameraControllerBase& preview, int itemId);

// A treasure box of any quality.
void ShowTreasureBox(UICameraControllerBase& preview, int quality);
