#pragma once

#include "meta/screens/cards/card_figures.h"

// Replaces the contents of both holders with the card's figures.
void ShowCardFigures(const CardFigures& figures, Object& lineHolder, Object& buffHolder);
