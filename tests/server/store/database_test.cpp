#include "server/store/database.h"

#include <gmock/gmock.h>

#include "engine/files/files.h"
#include "engine/files/temporary_folder.h"
#include "server/store/transaction.h"

namespace database_test {

using namespace std::string_literals;
using testing::ElementsAre;

constexpr const char* Steps[] = {"CREATE TABLE walls (name TEXT UNIQUE, height INTEGER)",
                                 "ALTER TABLE walls ADD COLUMN slope REAL", "CREATE TABLE gates (id); nonsense"};
constexpr std::span<const char* const> Schema = Steps;

struct Wall {
    std::string name;
    std::optional<int64_t> height;
    bool operator==(const Wall&) const = default;
    RECORD(Wall, name, height)
};

TEST(Database, KeepsWhatWasCommittedAndNothingElse) {
    const TemporaryFolder folder;
    const Wall odd{"'); DROP TABLE walls; --\0."s, INT64_MAX}, bare{"", std::nullopt};
    {
        Database database(folder / "a.db", Schema.first(1));
        Transaction db(database);
        for (const Wall& wall : {odd, bare}) db.Run("INSERT INTO walls VALUES (?, ?)", wall.name, wall.height);
        db.Commit();
        EXPECT_EQ(db.Run("UPDATE walls SET height = 1"), 2);
        EXPECT_THROW(db.Run("INSERT INTO walls VALUES (?, 1)", odd.name), DatabaseError);
        EXPECT_THROW(db.Run("INSERT INTO walls VALUES (?, ?)", "one value too few"), DatabaseError);
        EXPECT_THROW(db.One<Wall>("SELECT name FROM walls"), DatabaseError) << "one column too few";
    }
    Database database(folder / "a.db", Schema.first(1));
    EXPECT_THAT(Transaction(database).All<Wall>("SELECT name, height FROM walls ORDER BY rowid"),
                ElementsAre(odd, bare));

    using std::filesystem::perms;
    for (const char* file : {"a.db", "a.db-wal"})
        EXPECT_EQ(std::filesystem::status(folder / file).permissions(), perms::owner_read | perms::owner_write);
}

TEST(Database, RunsEachStepOfTheSchemaOnceOrNotAtAll) {
    const TemporaryFolder folder;
    Database(folder / "a.db", Schema.first(1));
    EXPECT_THROW(Database(folder / "a.db", Schema), DatabaseError);
    {
        Database database(folder / "a.db", Schema.first(2));
        Transaction db(database);
        EXPECT_EQ(db.One<double>("INSERT INTO walls (slope) VALUES (?) RETURNING slope", 0.5), 0.5);
        EXPECT_FALSE(db.Any("SELECT 1 FROM sqlite_schema WHERE name = 'gates'"));
    }
    EXPECT_THROW(Database(folder / "a.db", Schema.first(1)), DatabaseError) << "an older server must keep out";
}

TEST(Database, LeavesADamagedFileAsItIs) {
    const TemporaryFolder folder;
    const std::string rubbish(5000, 'x');
    WriteFile(folder / "a.db", rubbish);
    EXPECT_THROW(Database(folder / "a.db", Schema.first(1)), DatabaseError);
    EXPECT_EQ(ReadFile(folder / "a.db"), rubbish);
}

}  // namespace database_test
