#pragma once

#include <filesystem>
#include <optional>
#include <stdexcept>

#include "sim/save/run_save.h"

// The save exists but can't be used: it is incomplete, was changed or makes no sense.
struct DamagedSave : std::runtime_error {
    using std::runtime_error::runtime_error;
};

// A folder with the six files of a run. After a crash, it has either the whole old save or the whole new one. All calls
// block until the disk has finished.
class SaveFolder {
public:
    explicit SaveFolder(std::filesystem::path folder) : _folder(std::move(folder)) {}

    bool Exists() const;

    // Reads the save without changing the disk. Null if there is no save. Throws DamagedSave, or
    // std::filesystem::filesystem_error if a file can't be opened at the moment.
    std::optional<RunSave> Read();

    // To be called when other code has replaced the folder.
    void Forget();

    // To be called if the content was read but is invalid.
    void MarkDamaged();
    bool IsDamaged() const { return _reading == Reading::Damaged; }

    // Replaces the save. An old save that could not be read is renamed and kept. If this throws
    // std::filesystem::filesystem_error, the valid save is still the old one or already the new one.
    void Write(const RunSave& save);

    // Deletes the save, but not the damaged saves that Write has renamed.
    void Delete();

private:
    enum class Reading { Sound, Unopened, Damaged };

    std::filesystem::path Beside(const std::string& ending) const { return _folder.native() + ending; }
    void WriteFiles(const RunSave& save, const std::filesystem::path& fresh) const;
    void KeepAside();
    void FinishWrite();

    std::filesystem::path _folder;
    std::optional<RunSave> _written;    // The save in the folder, as last read or written. Null if unknown.
    Reading _reading = Reading::Sound;  // Unless it is Sound, Write keeps the old save.
};
