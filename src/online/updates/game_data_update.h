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

// Downloads the tables and texts that a server gives to its players.
class GameDataUpdate : public Owner {
public:
    explicit GameDataUpdate(Scope& app);

    // Nothing is used or stored until every listed file has been read without an error.
    Task<RequestOutcome> Update(ShowUpdate show);

private:
    struct File {
        CdnFileConfig listed;
        std::string archive;              // As downloaded; empty for a file from the disk.
        std::optional<std::string> text;  // The unpacked content.
    };
    using Files = std::vector<File>;

    // The steps of an update, in this order.
    Task<Files> ReadKept(std::vector<CdnFileConfig> listed);
    Task<Files> Download(Files files, ShowUpdate show);
    Task<Files> Unpack(Files files, ShowUpdate show);
    Task<> Use(Files files);
    Task<> Keep(Files files);

    bool IsKept(const CdnFileConfig& file) const;
    bool ForgetKept(const std::vector<CdnFileConfig>& listed);  // False if no file was stored.

    Scope& _app;
    Workers& _workers;
    Preferences& _marks;  // Remembers which version of each file is stored.
    const std::filesystem::path _folder;
    const Configurator _ownTables;  // Kept, because their rows may still be in use after an update.
};
