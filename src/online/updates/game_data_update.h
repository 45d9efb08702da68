#pragma once

#include <filesystem>
#include <optional>
#include <string>
#include <vector>

#include "engine/base/owner.h"
#include "engine/task/task.h"
#include "online/updates/request_result.h"
#include "online/updates/update_progress.h"
#include "sim/data/server_dynamic_config.h"
#include "sim/data/tables/configurator.h"

class Preferences;
class Scope;
class Workers;

// The tables and texts by which a server and all its players go. They are downloaded once, and count only while the
// server lists them: one that lists none leaves the game with its own.
class GameDataUpdate : public Owner {
public:
    explicit GameDataUpdate(Scope& app);

    // Nothing is used or kept until all that the server lists has been read without a fault. Where that fails, the
    // player is told, and goes on with the game's own tables.
    Task<RequestOutcome> Update(ShowUpdate show);

private:
    struct File {
        CdnFileConfig listed;
        std::string archive;              // As it was downloaded; empty for a file that was kept.
        std::optional<std::string> text;  // What it holds.
    };
    using Files = std::vector<File>;

    // Each takes the files one step further.
    Task<Files> ReadKept(std::vector<CdnFileConfig> listed);
    Task<Files> Download(Files files, ShowUpdate show);
    Task<Files> Unpack(Files files, ShowUpdate show);
    Task<> Use(Files files);
    Task<> Keep(Files files);

    bool IsKept(const CdnFileConfig& file) const;
    bool ForgetKept(const std::vector<CdnFileConfig>& listed);  // False when none was kept.

    Scope& _app;
    Workers& _workers;
    Preferences& _marks;  // Of which digest the kept files are.
    const std::filesystem::path _folder;
    const Configurator _ownTables;  // Rows of them may still be in use when the server's take their place.
};
