#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

#include "engine/record/record.h"

class Database;
struct sqlite3_stmt;

// The text of a statement: a constant, and never something that a caller sends.
struct Sql {
    consteval Sql(const char* constant) : text(constant) {}
    const char* text;
};

// Reads and writes the database. Begins with its first statement, and has the database to itself until Commit. Without
// Commit, its changes are undone. Failures throw DatabaseError.
//
// Values take the places of the question marks. A row is read as one value, or as a RECORD in the order of the columns.
//
//     db.Run("UPDATE walls SET height = ? WHERE id = ?", height, id);
//     const std::optional<Wall> wall = db.One<Wall>("SELECT id, height FROM walls WHERE id = ?", id);
class Transaction {
public:
    // Waiting transactions of different callers take turns.
    explicit Transaction(Database& database, std::string caller = "");
    ~Transaction();

    // Returns the number of changed rows.
    template <typename... Values>
    int Run(Sql sql, const Values&... values) {
        Statement(*this, sql, values...).Step();
        return ChangedRows();
    }

    // Returns the first row, if there is one. A change that ends in RETURNING also has rows.
    template <typename Row, typename... Values>
    std::optional<Row> One(Sql sql, const Values&... values) {
        Statement statement(*this, sql, values...);
        return statement.Step() ? std::optional<Row>(statement.ReadRow<Row>()) : std::nullopt;
    }

    template <typename Row, typename... Values>
    std::vector<Row> All(Sql sql, const Values&... values) {
        std::vector<Row> rows;
        for (Statement statement(*this, sql, values...); statement.Step();) rows.push_back(statement.ReadRow<Row>());
        return rows;
    }

    template <typename... Values>
    bool Any(Sql sql, const Values&... values) {
        return Statement(*this, sql, values...).Step();
    }

    // Returns when the changes are on the disk. The next statement begins a new transaction.
    void Commit();

private:
    class Statement {
    public:
        template <typename... Values>
        Statement(Transaction& transaction, Sql sql, const Values&... values)
            : Statement(transaction.Prepare(sql, sizeof...(values))) {
            (Bind(values), ...);
        }
        ~Statement();

        bool Step();  // True while there is a row.

        template <typename Row>
        Row ReadRow() {
            Row row = Read<Row>();
            ExpectRowEnd();
            return row;
        }

    private:
        explicit Statement(sqlite3_stmt* statement) : _statement(statement) {}

        template <typename T>
        T Read() {
            if constexpr (Recorded<T>) {
                T row;
                ForEachField<T>([&](auto field) { field.Of(row) = Read<std::decay_t<decltype(field.Of(row))>>(); });
                return row;
            } else if constexpr (requires(T optional) { optional.has_value(); }) {
                return TakeNull() ? T() : T(Read<typename T::value_type>());
            } else if constexpr (std::is_same_v<T, std::string>) {
                return TakeText();
            } else if constexpr (std::is_floating_point_v<T>) {
                return T(TakeReal());
            } else {
                return T(TakeInteger());
            }
        }

        template <typename T>
        void Bind(const T& value) {
            if constexpr (requires { value.has_value(); }) {
                value ? Bind(*value) : BindNull();
            } else if constexpr (std::is_convertible_v<T, std::string_view>) {
                BindText(value);
            } else if constexpr (requires { value.UnixSeconds(); }) {
                BindInteger(value.UnixSeconds());
            } else if constexpr (std::is_floating_point_v<T>) {
                BindReal(value);
            } else {
                BindInteger(int64_t(value));
            }
        }
        void BindNull();
        void BindText(std::string_view text);
        void BindReal(double number);
        void BindInteger(int64_t number);
        void Check(int result) const;
        void ExpectRowEnd() const;

        bool TakeNull();
        std::string TakeText();
        double TakeReal();
        int64_t TakeInteger();

        sqlite3_stmt* _statement;
        int _boundValues = 0, _column = 0;
    };

    sqlite3_stmt* Prepare(Sql sql, size_t values);
    int ChangedRows() const;

    Database& _database;
    const std::string _caller;
    bool _hasTurn = false;
    int64_t _changesBefore = 0;
};
