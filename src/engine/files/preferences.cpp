#include "engine/files/preferences.h"

#include "engine/base/log.h"
#include "engine/files/paths.h"
#include "engine/record/json.h"

namespace {

// The backup is a copy of the file, made after each successful read of the file and by EraseForGood.
std::filesystem::path BackupOf(const std::filesystem::path& file) { return file.native() + ".backup"; }

}  // namespace

Preferences::Preferences(std::filesystem::path file, MainThread& mainThread, Workers& workers, FileAccess access)
    : _file("Preferences", std::move(file), mainThread, workers, access, [this] { return WriteJson(_values); }) {
    ReadAgain();
}

void Preferences::ReadAgain() {
    const std::filesystem::path& file = _file.Path();
    for (const std::filesystem::path& copy : {file, BackupOf(file)}) {
        const std::optional<std::string> json = ReadFile(copy);
        if (!json) continue;
        try {
            _values = {};
            ReadJson(*json, _values, copy.native());
            if (copy == file) {
                WriteBackup();  // If that fails, the next start tries again.
            } else {
                _file.Changed();  // Writes the file again.
            }
            return;
        } catch (const JsonError& error) {
            LogError("Preferences are damaged: {}", error.what());
            _values = {};
            KeepAsDamaged(copy);
        }
    }
}

int Preferences::GetInt(std::string_view key, int otherwise) const {
    return _values.ints.GetValueOrDefault(key, otherwise);
}

float Preferences::GetFloat(std::string_view key, float otherwise) const {
    return _values.floats.GetValueOrDefault(key, otherwise);
}

std::string Preferences::GetString(std::string_view key, std::string otherwise) const {
    return _values.texts.GetValueOrDefault(key, std::move(otherwise));
}

bool Preferences::HasKey(std::string_view key) const {
    return _values.ints.ContainsKey(key) || _values.floats.ContainsKey(key) || _values.texts.ContainsKey(key);
}

void Preferences::SetInt(std::string_view key, int value) { Set(_values.ints, key, value); }

void Preferences::SetFloat(std::string_view key, float value) { Set(_values.floats, key, value); }

void Preferences::SetString(std::string_view key, std::string value) { Set(_values.texts, key, std::move(value)); }

void Preferences::Erase(std::string_view key) {
    if (_values.ints.Remove(key) || _values.floats.Remove(key) || _values.texts.Remove(key)) _file.Changed();
}

void Preferences::EraseAll() {
    _values = {};
    _file.Changed();
    std::filesystem::remove(BackupOf(_file.Path()));
}

// Removes the backup first, so that a full disk has room for the new file.
void Preferences::EraseForGood(std::string_view key) {
    Erase(key);
    if (std::filesystem::exists(_file.Path())) std::filesystem::remove(BackupOf(_file.Path()));
    Flush();
    if (std::filesystem::exists(_file.Path()) && WriteBackup()) std::filesystem::remove(BackupOf(_file.Path()));
}

void Preferences::Rename(std::string_view key, const std::string& name) {
    const auto rename = [&](auto& values) {
        const auto* found = values.Find(key);
        if (!found) return;
        auto value = *found;
        Erase(key);
        Set(values, name, std::move(value));
    };
    rename(_values.ints);
    rename(_values.floats);
    rename(_values.texts);
}

// Writes the backup under another name first, so that a full disk leaves the last backup intact.
std::error_code Preferences::WriteBackup() const {
    constexpr auto Replace = std::filesystem::copy_options::overwrite_existing;
    const std::filesystem::path backup = BackupOf(_file.Path()), fresh = backup.native() + ".unfinished";
    std::error_code failure, ignored;
    std::filesystem::copy_file(_file.Path(), fresh, Replace, failure);
    if (!failure) std::filesystem::rename(fresh, backup, failure);
    if (failure) std::filesystem::remove(fresh, ignored);
    return failure;
}

template <typename T>
void Preferences::Set(OrderedMap<std::string, T>& values, std::string_view key, T value) {
    const T* known = values.Find(key);
    if (known && *known == value) return;
    Erase(key);  // The old value may have another type.
    values.TryAdd(key, std::move(value));
    _file.Changed();
}
