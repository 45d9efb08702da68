#pragma once

#include <array>
#include <string>
#include <string_view>
#include <vector>

#include "engine/event/event_bus.h"
#include "engine/record/record.h"

// Asks everyone who keeps a saved record to store it with the run.
struct SERIALIZE_MONO_SAVE : EventWithout {};

// One saved record, as JSON.
struct SaveDocument {
    std::string key;
    std::string content;
    RECORD(SaveDocument, key, content)
};

struct SaveFile {
    std::string name;
    std::vector<SaveDocument> documents;  // In the order in which they were first stored.
    RECORD(SaveFile, name, documents)
};

// A run's saved state as a whole. Without documents it is a new run.
struct RunSave {
    std::array<SaveFile, 6> files = {{{"save.json", {}},
                                      {"land_tiles.json", {}},
                                      {"nav.json", {}},
                                      {"others.json", {}},
                                      {"summary.json", {}},
                                      {"entities.json", {}}}};
    RECORD(RunSave, files)
};

// Keeps the documents of the running match in memory. Records come and go through their models.
class DataCenter {
public:
    explicit DataCenter(RunSave save) : _save(std::move(save)) {}

    // None when the run has not stored it yet. Throws AbsentError for a file that no run has.
    const std::string* GetDocumentByKey(std::string_view file, std::string_view key) const;

    void SaveByKey(std::string_view file, std::string_view key, std::string content);

    const RunSave& Save() const { return _save; }

private:
    RunSave _save;
};
