#pragma once

#include "meta/screens/cards/card_figures.h"

// Replaces the contents of both holders with the card's figures. Hides `buffHolder` if there are no buffs.
void ShowCardFigures(const CardFigures& figures, Object& lineHolder, Object& buffHolder);
