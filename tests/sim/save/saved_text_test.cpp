#include "sim/save/saved_text.h"

#include <gtest/gtest.h>

#include "engine/containers/ordered_map.h"

namespace saved_text_test {

struct Wall {
    int height = 1;
    std::shared_ptr<int> unsaved;
    RECORD(Wall, height, Unsaved(unsaved))
};
struct Town {
    std::vector<Wall> walls;
    OrderedMap<int, std::optional<Wall>> gates;
    RECORD(Town, walls, gates)
};
struct SharedTown {
    std::vector<std::shared_ptr<Wall>> walls;
    RECORD(SharedTown, walls)
};
struct Land {
    OrderedMap<int, SharedTown> towns;
    RECORD(Land, towns)
};

TEST(SavedText, IsThatOfItsMoment) {
    static_assert(IsItsOwnCopy<Town>::value);  // SavedText can keep a copy, and write the text later.
    Town town{.walls = {{.height = 2}}};
    const SavedText text = SavedText::Of(town);
    town.walls[0].height = 3;
    EXPECT_EQ(text.Get(), R"({"walls":[{"height":2}],"gates":{"keys":[],"values":[]}})");

    const auto wall = std::make_shared<Wall>();
    const SavedText shared = SavedText::Of(Land{.towns = {{7, {.walls = {wall}}}}});
    wall->height = 3;
    EXPECT_EQ(shared.Get(), R"({"towns":{"keys":[7],"values":[{"walls":[{"height":1}]}]}})");
}

}  // namespace saved_text_test
