#include "server/store/database_backup.h"

#include <fmt/format.h>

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

// Renames the write-ahead log first, because SQLite must never apply it to another database.
void PutAside(const path& database) {
    std::string aside = database.native() + ".damaged";
    for (int number = 2; exists(aside) || exists(aside + "-wal"); ++number)
        aside = fmt::format("{}.damaged{}", database.native(), number);
    for (const char* part : {"-wal", "-shm", ""}) {
        const path file = database.native() + part;
        if (exists(file)) rename(file, aside + part);
    }
}

}  // namespace

void RestoreOrBackUp(const path& database, std::span<const char* const> schema, Sql findUnreadable) {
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
