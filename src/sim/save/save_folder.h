#pragma once

#include <filesystem>
#include <optional>
#include <stdexcept>

#include "sim/save/run_save.h"

// A save that was read and is of no use: not whole, changed since, or senseless.
struct DamagedSave : std::runtime_error {
    using std::runtime_error::runtime_error;
};

// A folder with the six files of a run, which change as one: whatever happens, the old save is there or the new one.
// Its calls wait for the disk.
class SaveFolder {
public:
    explicit SaveFolder(std::filesystem::path folder) : _folder(std::move(folder)) {}

    bool Exists() const;

    // Changes nothing on the disk. Nullopt when there is no save. Throws DamagedSave, or for what cannot be opened just
    // now std::filesystem::filesystem_error.
    std::optional<RunSave> Read();

    // Other saves have taken the place of those that it knows.
    void Forget();

    // For a reader that could not use what it holds.
    void MarkDamaged();
    bool IsDamaged() const { return _reading == Reading::Damaged; }

    // A save that could not be read is not replaced but kept beside, with ".damaged" and a number at the end of its
    // name. Throws std::filesystem::filesystem_error, and the old save stays.
    void Write(const RunSave& save);

    // What was kept beside stays.
    void Delete();

private:
    enum class Reading { Sound, Unopened, Damaged };

    std::filesystem::path Beside(const std::string& ending) const { return _folder.native() + ending; }
    void WriteFiles(const RunSave& save, const std::filesystem::path& fresh) const;
    void KeepAside();
    void FinishWrite();

    std::filesystem::path _folder;
    std::optional<RunSave> _written;    // What it holds, if that is known.
    Reading _reading = Reading::Sound;  // How the last try ended.
};
