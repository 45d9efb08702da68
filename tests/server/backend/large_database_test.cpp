#include <sqlite3.h>

#include <algorithm>
#include <atomic>

#include "server/backend/backend_fixture.h"

struct sqlite3_api_routines;

namespace large_database_test {

// Measures the statements of all connections that are opened while it exists. A step is an instruction of SQLite's
// virtual machine, so the number of steps grows with the rows that a statement reads.
class LongestStatement {
public:
    LongestStatement() { sqlite3_auto_extension(Entry); }
    ~LongestStatement() { sqlite3_cancel_auto_extension(Entry); }

    int Steps() const { return _steps; }
    void Forget() { _steps = 0; }

private:
    static int Attach(sqlite3* connection, const char**, const sqlite3_api_routines*) {
        return sqlite3_trace_v2(connection, SQLITE_TRACE_PROFILE, Note, nullptr);
    }
    static int Note(unsigned, void*, void* statement, void*) {
        const int steps = sqlite3_stmt_status(static_cast<sqlite3_stmt*>(statement), SQLITE_STMTSTATUS_VM_STEP, true);
        _steps = std::max(_steps.load(), steps);
        return 0;
    }

    static inline const auto Entry = reinterpret_cast<void (*)()>(Attach);
    static inline std::atomic<int> _steps = 0;
};

struct LargeDatabase : BackendFixture {
    LargeDatabase() {
        server.Restart();
        server.Sql(R"(
            WITH numbers(n) AS (SELECT 100 UNION ALL SELECT n + 1 FROM numbers WHERE n < 599)
            INSERT INTO accounts (player, created_at) SELECT n, 0 FROM numbers;
            INSERT INTO players (player, name, state)
                SELECT a.player, a.player, json_set(state, '$.info.PlayerId', a.player, '$.info.Name', '' || a.player)
                FROM accounts a, players ann WHERE ann.player = 1 AND a.player >= 100)");
        longest.Forget();
    }

    LongestStatement longest;
};

// While a statement runs, all other calls wait.
TEST_F(LargeDatabase, ANewPlayerDoesNotReadAllOthers) {
    NewGuest();
    EXPECT_GT(longest.Steps(), 0);
    EXPECT_LT(longest.Steps(), 500);
}

}  // namespace large_database_test
