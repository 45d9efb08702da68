#pragma once

class Object;
struct TreasureBoxConfig;

// Adds lines for the coins, diamonds and cards in a box. `withSureCards` adds the number of guaranteed cards of each
// quality.
void AddBoxContents(Object& holder, const TreasureBoxConfig& box, bool withSureCards = false);
