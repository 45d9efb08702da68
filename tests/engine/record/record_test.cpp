/*
 * Checks that ForEachField visits the fields of a record in order, those of the base first, and
 * that each field object gives its name, its mark and access to the member of an instance.
 */
#include "engine/record/record.h"

#include <gmock/gmock.h>

#include <memory>
#include <string>
#include <vector>

namespace record_test {

struct Building {
    int level = 1;
    bool selected = false;
    RECORD(Building, level, Unsaved(selected))
};

struct Tower : Building {
    std::shared_ptr<Building> base;
    RECORD_OF_BASE(Tower, Building, ByReference(base))
};

struct Empty {
    RECORD(Empty)
};

TEST(Record, ListsFieldsWithTheirMarks) {
    std::vector<std::string> names;
    std::vector<FieldMark> marks;
    // The parameter is `auto` because each field comes as an object of its own type.
    ForEachField<Tower>([&](auto field) {
        names.emplace_back(field.name);
        marks.push_back(field.Mark);
    });
    EXPECT_THAT(names, testing::ElementsAre("level", "selected", "base"));
    EXPECT_THAT(marks, testing::ElementsAre(FieldMark::None, FieldMark::Unsaved, FieldMark::ByReference));
    ForEachField<Empty>([](auto) { FAIL(); });

    Tower tower;
    ForEachField<Tower>([&](auto field) {
        // Without `constexpr` the assignment would also be compiled for the shared_ptr field,
        // which does not take a 5. The bool is left alone, since its type is not int.
        if constexpr (std::is_same_v<std::decay_t<decltype(field.Of(tower))>, int>) field.Of(tower) = 5;
    });
    EXPECT_EQ(tower.level, 5);
}

}  // namespace record_test
