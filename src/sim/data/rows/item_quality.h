#pragma once

#include <cstdint>

// The quality of a card, an item or a buff.
enum class ItemQuality : uint8_t { Green, Orange, Purple, Gold };
