#include <sqlite3.h>

#include <algorithm>
#include <atomic>
#include <future>
#include <thread>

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
        AddPlayers(100, 599);
        longest.Forget();
    }

    // Adds players whose ranking periods have ended but are not settled.
    void AddPlayers(int first, int last) const {
        server.Sql(fmt::format(R"(
            WITH numbers(n) AS (SELECT {0} UNION ALL SELECT n + 1 FROM numbers WHERE n < {1})
            INSERT INTO accounts (player, created_at) SELECT n, 0 FROM numbers;
            INSERT INTO players (player, name, state)
                SELECT a.player, a.player, json_set(state, '$.info.PlayerId', a.player, '$.info.Name', '' || a.player)
                FROM accounts a, players ann WHERE ann.player = 1 AND a.player >= {0};
            INSERT INTO ranks (player, period, division, group_id, score, win, at)
                SELECT player, 86400, 0, player / 10, 5, 0, 0 FROM players WHERE player >= {0};
            INSERT INTO endless_ranks (player, period, score, at)
                SELECT player, 2 * 86400, 5, 0 FROM players WHERE player >= {0} AND player >= 300)",
                               first, last));
    }

    LongestStatement longest;
};

// While a statement runs, all other calls wait.
TEST_F(LargeDatabase, NoStatementReadsAllPlayers) {
    NewGuest();
    EXPECT_GT(longest.Steps(), 0);
    EXPECT_LT(longest.Steps(), 500) << "a new player";
    longest.Forget();
    EXPECT_EQ(NewClient().Request("GET", RefreshDivisionScoreApi::RefreshDivision.path).status, 200);
    EXPECT_LT(longest.Steps(), 500) << "the settlement of 500 players";
    EXPECT_EQ(server.Sql("SELECT (SELECT sum(settled) FROM ranks), (SELECT sum(settled) FROM endless_ranks)"),
              "500|300\n");
}

TEST_F(LargeDatabase, TheServerDoesNotWaitForASettlementWhenItEnds) {
    AddPlayers(600, 5099);
    const auto settled = [this] { return std::stoi(server.Sql("SELECT sum(settled) FROM ranks")); };
    std::vector<std::future<RawAnswer>> calls;
    for (const unsigned caller : {1, 2, 3}) {
        calls.push_back(std::async(std::launch::async, [stranger = NewStranger(caller)] {
            return stranger.Request("GET", RefreshDivisionScoreApi::RefreshDivision.path);
        }));
    }
    while (settled() == 0) std::this_thread::yield();
    server.Stop();
    EXPECT_LT(settled(), 5000);
}

}  // namespace large_database_test
