/*
 * Defines four item qualities, stored in one byte as 0 (Green) to 3 (Gold).
 */
#pragma once

#include <cstdint>

enum class ItemQuality : uint8_t { Green, Orange, Purple, Gold };
