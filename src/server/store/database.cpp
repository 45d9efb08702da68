#include "server/store/database.h"

#include <fcntl.h>
#include <fmt/format.h>
#include <sqlite3.h>
#include <sys/stat.h>
#include <unistd.h>

#include <algorithm>
#include <cerrno>
#include <cstring>

Database::Database(const std::filesystem::path& file, std::span<const char* const> schema, Use use) {
    mknod(file.c_str(), S_IFREG | 0600, 0);  // Only the owner may read a new file, and SQLite's files beside it.
    sqlite3* connection = nullptr;
    const int opened =
        sqlite3_open_v2(file.c_str(), &connection, SQLITE_OPEN_READWRITE | SQLITE_OPEN_CREATE | SQLITE_OPEN_NOMUTEX,
                        use == Use::Alone ? "unix-excl" : nullptr);
    _connection.reset(connection);
    try {
        if (opened != SQLITE_OK) Fail();
        sqlite3_busy_timeout(connection, 5000);  // The operator may have the file open in `sqlite3`.
        Execute(use == Use::Alone ? "PRAGMA synchronous = FULL; PRAGMA journal_mode = TRUNCATE"
                                  : "PRAGMA synchronous = NORMAL; PRAGMA journal_mode = WAL;"
                                    "PRAGMA journal_size_limit = 16000000");  // Shrinks the log after a long backup.
        Execute("PRAGMA foreign_keys = ON");
        Migrate(schema);
        if (use == Use::Alone) return;
        _writeAheadLog = open(sqlite3_filename_wal(sqlite3_db_filename(connection, "main")), O_RDONLY | O_CLOEXEC);
        if (_writeAheadLog < 0) throw DatabaseError(std::strerror(errno));
    } catch (const DamagedDatabase& error) {
        throw DamagedDatabase(fmt::format("{} is damaged: {}", file.string(), error.what()));
    } catch (const DatabaseError& error) {
        throw DatabaseError(fmt::format("cannot open {}: {}", file.string(), error.what()));
    }
}

Database::Database(std::span<const char* const> schema) {
    sqlite3* connection = nullptr;
    const int opened = sqlite3_open(":memory:", &connection);
    _connection.reset(connection);
    if (opened != SQLITE_OK) Fail();
    Migrate(schema);
}

Database::~Database() { close(_writeAheadLog); }

void Database::CloseConnection::operator()(sqlite3* connection) const {
    while (sqlite3_stmt* statement = sqlite3_next_stmt(connection, nullptr)) sqlite3_finalize(statement);
    sqlite3_close(connection);
}

void Database::Migrate(std::span<const char* const> schema) {
    Execute("BEGIN IMMEDIATE");
    sqlite3_stmt* query = Prepared("PRAGMA user_version");
    if (sqlite3_step(query) != SQLITE_ROW) Fail();
    const size_t version = size_t(sqlite3_column_int64(query, 0));
    sqlite3_reset(query);

    if (version > schema.size()) throw DatabaseError("a newer version of the game has written it");
    for (const char* step : schema.subspan(version)) Execute(step);
    if (version < schema.size()) Execute(fmt::format("PRAGMA user_version = {}", schema.size()).c_str());
    Execute("COMMIT");
}

void Database::Execute(const char* statements) {
    if (sqlite3_exec(_connection.get(), statements, nullptr, nullptr, nullptr) != SQLITE_OK) Fail();
}

sqlite3_stmt* Database::Prepared(const char* sql) {
    sqlite3_stmt*& statement = _prepared[sql];
    if (!statement && sqlite3_prepare_v3(_connection.get(), sql, -1, SQLITE_PREPARE_PERSISTENT, &statement, nullptr))
        Fail();
    return statement;
}

void Database::Check(std::span<const char* const> schema) {
    sqlite3_stmt* check = nullptr;
    const int prepared = sqlite3_prepare_v2(_connection.get(), "PRAGMA integrity_check(1)", -1, &check, nullptr);
    // The statement itself is valid SQL, so the error is in the file's schema.
    if (prepared == SQLITE_ERROR) throw DamagedDatabase(sqlite3_errmsg(_connection.get()));
    if (prepared != SQLITE_OK || sqlite3_step(check) != SQLITE_ROW) Fail();
    const std::string finding = reinterpret_cast<const char*>(sqlite3_column_text(check, 0));
    sqlite3_finalize(check);
    if (finding != "ok") throw DamagedDatabase(finding);
    if (!std::ranges::includes(Names(), Database(schema).Names()))
        throw DamagedDatabase("a table, an index or a column is missing");
}

// The names of all tables, indexes and columns. A column's name includes its type and the table that it refers to.
std::set<std::string> Database::Names() {
    sqlite3_stmt* query = Prepared(R"(
        SELECT lower(t.name || coalesce('.' || c.name || ' ' || c.type || coalesce(' ' || f."table", ''), ''))
        FROM sqlite_schema t
        LEFT JOIN pragma_table_xinfo(t.name) c
        LEFT JOIN pragma_foreign_key_list(t.name) f ON f."from" = c.name)");
    std::set<std::string> names;
    int result = sqlite3_step(query);
    for (; result == SQLITE_ROW; result = sqlite3_step(query))
        names.emplace(reinterpret_cast<const char*>(sqlite3_column_text(query, 0)));
    if (result != SQLITE_DONE) Fail();
    sqlite3_reset(query);
    return names;
}

std::string Database::Copy() {
    sqlite3_int64 size = 0;
    const std::unique_ptr<unsigned char, decltype(&sqlite3_free)> bytes(
        sqlite3_serialize(_connection.get(), "main", &size, 0), sqlite3_free);
    if (!bytes) Fail();
    return {reinterpret_cast<const char*>(bytes.get()), size_t(size)};
}

void Database::Fail() const {
    const int code = sqlite3_errcode(_connection.get());
    std::string message = sqlite3_errmsg(_connection.get());
    if (code == SQLITE_CORRUPT || code == SQLITE_NOTADB) throw DamagedDatabase(message);
    const int reason = code == SQLITE_IOERR ? sqlite3_system_errno(_connection.get()) : 0;
    if (reason) message += std::string(": ") + std::strerror(reason);  // Such as a full disk.
    throw DatabaseError(message);
}

void Database::Flush(uint64_t commit) {
    if (_writeAheadLog < 0) return;  // SQLite has already waited for the disk.
    std::unique_lock lock(_flushState);
    _flushEnded.wait(lock, [&] { return _flushedCommits >= commit || !_isFlushing; });
    if (_flushedCommits >= commit) return;

    _isFlushing = true;
    lock.unlock();
    const uint64_t written = _commits;
    const int error = fdatasync(_writeAheadLog) == 0 ? 0 : errno;
    lock.lock();
    _isFlushing = false;
    if (!error) _flushedCommits = written;
    _flushEnded.notify_all();
    if (error) throw DatabaseError(std::strerror(error));
}
