#include "server/store/transaction.h"

#include <sqlite3.h>

#include <utility>

#include "server/store/database.h"

Transaction::Transaction(Database& database, std::string caller) : _database(database), _caller(std::move(caller)) {}

Transaction::~Transaction() {
    if (!_hasTurn) return;
    // May fail, because a full disk can already have undone the transaction.
    sqlite3_exec(_database._connection.get(), "ROLLBACK", nullptr, nullptr, nullptr);
    _database._turns.End();
}

void Transaction::Commit() {
    if (!_hasTurn) return;
    Run("COMMIT");
    const bool changed = sqlite3_total_changes64(_database._connection.get()) != _changesBefore;
    const uint64_t commit = changed ? ++_database._commits : 0;
    _hasTurn = false;
    _database._turns.End();
    if (changed) _database.Flush(commit);
}

sqlite3_stmt* Transaction::Prepare(Sql sql, size_t values) {
    if (!_hasTurn) {
        _database._turns.Begin(_caller);
        _hasTurn = true;
        _changesBefore = sqlite3_total_changes64(_database._connection.get());
        Run("BEGIN IMMEDIATE");
    }
    sqlite3_stmt* statement = _database.Prepared(sql.text);
    if (size_t(sqlite3_bind_parameter_count(statement)) != values)
        throw DatabaseError(std::string("another number of values is needed for ") + sql.text);
    return statement;
}

int Transaction::ChangedRows() const { return sqlite3_changes(_database._connection.get()); }

Transaction::Statement::~Statement() { sqlite3_reset(_statement); }

bool Transaction::Statement::Step() {
    _column = 0;
    const int result = sqlite3_step(_statement);
    if (result != SQLITE_ROW && result != SQLITE_DONE) Check(result);
    return result == SQLITE_ROW;
}

void Transaction::Statement::BindNull() { Check(sqlite3_bind_null(_statement, ++_boundValues)); }

void Transaction::Statement::BindText(std::string_view text) {
    const char* characters = text.empty() ? "" : text.data();  // A null pointer would bind NULL.
    Check(sqlite3_bind_text64(_statement, ++_boundValues, characters, text.size(), SQLITE_TRANSIENT, SQLITE_UTF8));
}

void Transaction::Statement::BindReal(double number) { Check(sqlite3_bind_double(_statement, ++_boundValues, number)); }

void Transaction::Statement::BindInteger(int64_t number) {
    Check(sqlite3_bind_int64(_statement, ++_boundValues, number));
}

void Transaction::Statement::Check(int result) const {
    if (result != SQLITE_OK) throw DatabaseError(sqlite3_errmsg(sqlite3_db_handle(_statement)));
}

// SQLite reads a missing column as NULL. So a field without a column would always be 0 or empty.
void Transaction::Statement::ExpectRowEnd() const {
    if (_column != sqlite3_column_count(_statement))
        throw DatabaseError(std::string("another number of columns is needed for ") + sqlite3_sql(_statement));
}

bool Transaction::Statement::TakeNull() {
    if (sqlite3_column_type(_statement, _column) != SQLITE_NULL) return false;
    ++_column;
    return true;
}

std::string Transaction::Statement::TakeText() {
    const auto* text = reinterpret_cast<const char*>(sqlite3_column_text(_statement, _column));
    const size_t length = size_t(sqlite3_column_bytes(_statement, _column++));
    return text ? std::string(text, length) : std::string();
}

double Transaction::Statement::TakeReal() { return sqlite3_column_double(_statement, _column++); }

int64_t Transaction::Statement::TakeInteger() { return sqlite3_column_int64(_statement, _column++); }
