#pragma once

class Object;
struct TreasureBoxConfig;

// Adds a line to the holder for each thing that a box may bring. `withSureCards` also says how many cards of better
// qualities are guaranteed.
void AddBoxContents(Object& holder, const TreasureBoxConfig& box, bool withSureCards = false);
