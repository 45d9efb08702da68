#pragma once

#include <algorithm>
#include <array>
#include <string>
#include <string_view>
#include <vector>

#include "engine/event/event_bus.h"
#include "sim/save/saved_text.h"

// Asks all models to store their records in the match's RunSave.
struct SERIALIZE_MONO_SAVE : EventWithout {};

// Asks for the run to be saved. Ignored online, in lessons and in replays.
struct ASYNC_WRITE_SAVE : EventWithout {};
// Like ASYNC_WRITE_SAVE, but also replaces the backup. Ignored if the player has lost the run and restored its backup.
struct ASYNC_WRITE_SAVE_BACKUP : EventWithout {};

struct SaveDocumentDao {
    std::string key;
    SavedText content;

    bool operator==(const SaveDocumentDao&) const = default;
    RECORD(SaveDocumentDao, key, content)
};

struct SaveFile {
    std::string name;
    std::vector<SaveDocumentDao> documents;  // In the order in which they were first stored.

    bool operator==(const SaveFile&) const = default;
    RECORD(SaveFile, name, documents)
};

// The saved state of a whole run. A new run has no documents. Copies are cheap.
struct RunSave {
    std::array<SaveFile, 6> files = {{{"save.json", {}},
                                      {"land_tiles.json", {}},
                                      {"nav.json", {}},
                                      {"others.json", {}},
                                      {"summary.json", {}},
                                      {"entities.json", {}}}};

    bool IsNew() const {
        return std::ranges::all_of(files, &std::vector<SaveDocumentDao>::empty, &SaveFile::documents);
    }

    // Null if the run has not saved the document yet. Throws AbsentError for an unknown file name.
    const std::string* GetDocumentByKey(std::string_view file, std::string_view key) const;
    void SaveByKey(std::string_view file, std::string_view key, SavedText content);

    RECORD(RunSave, files)
};
