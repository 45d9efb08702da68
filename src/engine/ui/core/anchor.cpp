/*
 * Turns named anchors into corner coordinates, and reads anchors from JSON as a name or as four
 * numbers.
 */
#include "engine/ui/core/anchor.h"

#include <array>

#include "engine/record/enumerator_json.h"

Anchors Anchors::Of(Anchor anchor) {
    // The rows follow the order of the enumerators from Fill on.
    static constexpr Anchors Stretched[] = {{{0, 0}, {1, 1}},      {{0, 1}, {1, 1}}, {{0, 0}, {1, 0}},
                                            {{0, 0}, {0, 1}},      {{1, 0}, {1, 1}}, {{0, 0.5f}, {1, 0.5f}},
                                            {{0.5f, 0}, {0.5f, 1}}};
    if (anchor >= Anchor::Fill) return Stretched[int(anchor) - int(Anchor::Fill)];
    // The first nine anchors form a grid of three columns, counted from the top. Right is 5:
    // column 2 gives x = 1, and row 1 gives y = 0.5.
    const Vector2 point = {float(int(anchor) % 3) / 2, 1 - float(int(anchor) / 3) / 2};
    return {point, point};
}

void JsonForm<Anchors>::Read(JsonReader& json, Anchors& anchors) {
    if (json.AtText()) {
        anchors = Anchors::Of(Anchor(ReadOneOf(json, EnumeratorNames<Anchor>) - 1));
        return;
    }
    std::array<float, 4> numbers = {};
    ReadValue(json, numbers);
    anchors = {{numbers[0], numbers[1]}, {numbers[2], numbers[3]}};
}
