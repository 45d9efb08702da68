#pragma once

#include <filesystem>
#include <optional>
#include <stdexcept>

#include "sim/save/run_save.h"

// The save exists but can't be used: it is incomplete, was changed or makes no sense.
struct DamagedSave : std::runtime_error {
    using std::runtime_error::runtime_error;
};

// The files of a run. If the game crashes during a Write, Read finds either the old save or the new one.
class SaveFolder {
public:
    explicit SaveFolder(std::filesystem::path folder) : _folder(std::move(folder)) {}

    bool Exists() const;

    // Null if there is no save. Throws DamagedSave, or filesystem_error if a file can't be opened.
    std::optional<RunSave> Read();

    // Forgets the known content. To be called when other code replaces the folder.
    void Forget();

    // To be called if the content was read but is invalid.
    void MarkDamaged();
    bool IsDamaged() const { return _reading == Reading::Damaged; }

    // Replaces the save. If this throws, either the old save or the new one remains.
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
    Reading _reading = Reading::Sound;  // Unless it is Sound, Write renames the old save instead of deleting it.
};
