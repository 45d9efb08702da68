#pragma once

#include "meta/screens/cards/card_figures.h"

// In place of what the holders show. That of the buffs is hidden without any.
void ShowCardFigures(const CardFigures& figures, Object& lineHolder, Object& buffHolder);
