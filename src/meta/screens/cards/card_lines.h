#pragma once

#include "meta/screens/cards/card_figures.h"

// Shows a card's figures in place of what the holders show. Without buffs their holder is hidden.
void ShowCardFigures(const CardFigures& figures, Object& lineHolder, Object& buffHolder);
