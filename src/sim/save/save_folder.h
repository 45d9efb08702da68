#pragma once

#include <filesystem>
#include <optional>

#include "sim/save/run_save.h"

// A folder with the six files of a run, which change as one: whatever happens, the old save is there or the new one.
// Its calls wait for the disk.
class SaveFolder {
public:
    explicit SaveFolder(std::filesystem::path folder) : _folder(std::move(folder)) {}

    bool Exists();

    // None when there is no save. What is damaged or not whole is logged, gets ".damaged" at the end of its name and
    // counts as none.
    std::optional<RunSave> Read();

    // Throws std::filesystem::filesystem_error, and the old save stays.
    void Write(const RunSave& save);

    void Delete();

private:
    std::filesystem::path Beside(const char* ending) const { return _folder.native() + ending; }
    RunSave ReadFiles() const;
    void FinishWrite();

    std::filesystem::path _folder;
    std::optional<RunSave> _written;  // What it holds, if that is known.
};
