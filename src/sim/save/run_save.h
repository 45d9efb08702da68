#pragma once

#include <algorithm>
#include <array>
#include <string>
#include <string_view>
#include <vector>

#include "engine/event/event_bus.h"
#include "sim/save/saved_text.h"

// Asks all keepers of saved records to store them with the run.
struct SERIALIZE_MONO_SAVE : EventWithout {};

// Asks for the run to be saved, and for that save to be its backup as well. Nothing is saved online or in a lesson.
struct ASYNC_WRITE_SAVE : EventWithout {};
struct ASYNC_WRITE_SAVE_BACKUP : EventWithout {};

struct SaveDocumentDao {
    std::string key;
    SavedText content;  // A record, stored by its model.

    bool operator==(const SaveDocumentDao&) const = default;
    RECORD(SaveDocumentDao, key, content)
};

struct SaveFile {
    std::string name;
    std::vector<SaveDocumentDao> documents;  // In the order in which they were first stored.

    bool operator==(const SaveFile&) const = default;
    RECORD(SaveFile, name, documents)
};

// A run's saved state as a whole; a match has that of its run. Without documents the run is new. Copies are cheap, for
// they share the texts.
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

    // Null when the run has not stored it yet. Throws AbsentError for a file that no run has.
    const std::string* GetDocumentByKey(std::string_view file, std::string_view key) const;
    void SaveByKey(std::string_view file, std::string_view key, SavedText content);

    RECORD(RunSave, files)
};
