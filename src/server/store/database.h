#pragma once

#include <atomic>
#include <condition_variable>
#include <cstdint>
#include <filesystem>
#include <memory>
#include <mutex>
#include <set>
#include <span>
#include <stdexcept>
#include <string>
#include <unordered_map>

#include "server/store/caller_turns.h"

struct sqlite3;
struct sqlite3_stmt;

struct DatabaseError : std::runtime_error {
    using std::runtime_error::runtime_error;
};

// The file could be read, but is damaged or no database.
struct DamagedDatabase : DatabaseError {
    using DatabaseError::DatabaseError;
};

// The server's SQLite file. All threads share it, one Transaction at a time.
class Database {
public:
    // With Alone, no other program can open the file meanwhile, which SQLite needs on a Windows network drive. Every
    // commit is in the file itself, not in a log beside it, so the player can copy the file to another computer.
    enum class Use { Shared, Alone };

    // Opens or makes the file and runs the steps of `schema` that it has not seen. Throws DatabaseError.
    Database(const std::filesystem::path& file, std::span<const char* const> schema, Use use = Use::Shared);
    ~Database();

    // Reads the whole file. Throws DamagedDatabase if it is damaged, or if it lacks a table, an index or a column that
    // `schema` makes.
    void Check(std::span<const char* const> schema);

    std::string Copy();  // The contents of the whole file.

private:
    friend class Transaction;

    struct CloseConnection {
        void operator()(sqlite3* connection) const;
    };

    explicit Database(std::span<const char* const> schema);  // Empty and in memory.

    void Migrate(std::span<const char* const> schema);
    void Execute(const char* statements);
    std::set<std::string> Names();
    sqlite3_stmt* Prepared(const char* sql);
    [[noreturn]] void Fail() const;

    // Returns when the commit of this number is on the disk. Threads that wait together share one flush.
    void Flush(uint64_t commit);

    CallerTurns _turns;
    std::unique_ptr<sqlite3, CloseConnection> _connection;
    std::unordered_map<const char*, sqlite3_stmt*> _prepared;
    std::atomic<uint64_t> _commits = 0;  // The number of commits that changed something.

    int _writeAheadLog = -1;
    std::mutex _flushState;  // Guards the members below.
    std::condition_variable _flushEnded;
    bool _isFlushing = false;
    uint64_t _flushedCommits = 0;
};
