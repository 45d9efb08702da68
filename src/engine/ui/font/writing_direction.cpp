/*
 * Uses ICU to find the direction of each character and the order in which a line is seen.
 */
#include "engine/ui/font/writing_direction.h"

#include <unicode/ubidi.h>

#include <memory>

#include "engine/text/unicode.h"

std::vector<uint8_t> FindWritingLevels(const std::u32string& characters) {
    struct Close {
        void operator()(UBiDi* text) const { ubidi_close(text); }
    };
    if (!HasRightToLeftLetters(characters)) return {};
    const std::u16string units = ToUtf16(characters);
    const std::unique_ptr<UBiDi, Close> text(ubidi_open());
    UErrorCode failure = U_ZERO_ERROR;
    // ICU keeps a pointer to `units`, so they must outlive `text`.
    ubidi_setPara(text.get(), units.data(), int32_t(units.size()), UBIDI_DEFAULT_LTR, nullptr, &failure);
    const UBiDiLevel* ofUnits = ubidi_getLevels(text.get(), &failure);
    if (U_FAILURE(failure)) return {};

    std::vector<uint8_t> levels;
    for (const char32_t character : characters) {
        levels.push_back(*ofUnits);
        // Levels are per UTF-16 unit, and characters above 0xFFFF take two.
        ofUnits += character > 0xFFFF ? 2 : 1;
    }
    return levels;
}

// order[i] is the glyph seen at place i: levels {0, 1, 1, 0} give {0, 2, 1, 3}.
std::vector<int32_t> FindVisualOrder(std::span<const uint8_t> levels) {
    std::vector<int32_t> order(levels.size());
    ubidi_reorderVisual(levels.data(), int32_t(levels.size()), order.data());
    return order;
}
