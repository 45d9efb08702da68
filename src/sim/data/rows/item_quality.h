#pragma once

#include <cstdint>

// How precious a card, an item or a buff is.
enum class ItemQuality : uint8_t { Green, Orange, Purple, Gold };
