#include "server/store/database_backup.h"

#include <fmt/format.h>

#include <fstream>

#include "engine/base/log.h"
#include "engine/files/files.h"
#include "server/store/database.h"

namespace {

using std::filesystem::exists;
using std::filesystem::path;

std::string CheckedCopy(const path& database, std::span<const char* const> schema, Sql findUnreadable) {
    Database opened(database, schema, Database::Use::Alone);
    opened.Check(schema);
    if (Transaction(opened).Any(findUnreadable)) throw DamagedDatabase("a row is unreadable");
    return opened.Copy();
}

void WriteBackup(const path& backup, const std::string& copy) {
    try {
        WriteFile(backup, copy, FileAccess::OwnerOnly);
    } catch (const std::filesystem::filesystem_error& error) {
        LogWarning("The accounts have no new backup: {}", error.what());  // The disk may be full.
    }
}

// Renames the logs first, because SQLite must never apply them to another database.
void PutAside(const path& database) {
    std::string aside = database.native() + ".damaged";
    for (int number = 2; exists(aside) || exists(aside + "-wal") || exists(aside + "-journal"); ++number)
        aside = fmt::format("{}.damaged{}", database.native(), number);
    for (const char* part : {"-wal", "-shm", "-journal", ""}) {
        const path file = database.native() + part;
        if (exists(file)) rename(file, aside + part);
    }
}

// Removes the write-ahead log of another database. Former versions of the game left one when they crashed. If the
// player has since copied a newer database here, SQLite would apply the old log to it.
void RemoveForeignLog(const path& database) {
    constexpr std::streamoff WriteVersion = 18;  // A byte of the file. It is 1 if the database has no write-ahead log.
    std::ifstream file(database, std::ios::binary);
    const path log = database.native() + "-wal";
    if (file.seekg(WriteVersion).get() == 1 && exists(log)) remove(log);
}

}  // namespace

void RestoreOrBackUp(const path& database, std::span<const char* const> schema, Sql findUnreadable) {
    RemoveForeignLog(database);
    const path backup = database.native() + ".backup";
    while (true) {
        const bool isThere = exists(database) && !is_empty(database);
        try {
            if (isThere || !exists(backup)) return WriteBackup(backup, CheckedCopy(database, schema, findUnreadable));
            LogWarning("The accounts are gone, and come back as they were at the last start.");
        } catch (const DamagedDatabase& damage) {
            ReadFile(database);  // Throws if the disk cannot read the file now. SQLite can take that for damage, too.
            LogWarning("The accounts go back to the last start, if there is a backup: {}", damage.what());
        }
        PutAside(database);
        if (exists(backup)) rename(backup, database);
    }
}
