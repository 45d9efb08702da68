#include "engine/files/preferences.h"

#include <mutex>

#include "engine/base/log.h"
#include "engine/files/paths.h"
#include "engine/record/json.h"

// Shared with the worker that writes it. Each writing takes the newest content.
class Preferences::File {
public:
    File(std::filesystem::path path, FileAccess access) : _path(std::move(path)), _access(access) {}

    void SetContent(std::string content) {
        std::lock_guard lock(_mutex);
        _content = std::move(content);
    }
    void Write() {
        std::lock_guard lock(_mutex);
        WriteFile(_path, _content, _access);
    }

private:
    const std::filesystem::path _path;
    const FileAccess _access;
    std::mutex _mutex;
    std::string _content;
};

Preferences::Preferences(std::filesystem::path file, MainThread& mainThread, Workers& workers, FileAccess access)
    : _mainThread(mainThread), _workers(workers), _file(std::make_shared<File>(file, access)) {
    const std::optional<std::string> json = ReadFile(file);
    if (!json) return;
    try {
        ReadJson(*json, _values, file.native());
    } catch (const JsonError& error) {
        LogError("Preferences start anew: {}", error.what());
        _values = {};
        KeepAsDamaged(file);
    }
}

Preferences::~Preferences() {
    try {
        Flush();
    } catch (const std::exception& error) {
        LogError("Preferences are lost: {}", error.what());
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
    if (_values.ints.Remove(key) || _values.floats.Remove(key) || _values.texts.Remove(key)) Changed();
}

void Preferences::EraseAll() {
    _values = {};
    Changed();
}

void Preferences::Flush() {
    if (!_changed && !_saving) return;
    _file->SetContent(WriteJson(_values));
    _file->Write();
    _changed = false;
}

template <typename T>
void Preferences::Set(OrderedMap<std::string, T>& values, std::string_view key, T value) {
    const T* known = values.Find(key);
    if (known && *known == value) return;
    Erase(key);  // It may have had another type.
    values.TryAdd(key, std::move(value));
    Changed();
}

void Preferences::Changed() {
    _changed = true;
    if (!_saving) SaveChanges();
}

Task<> Preferences::SaveChanges() {
    _saving = true;
    while (_changed) {
        co_await _mainThread.Delay(0);  // Takes along what else this frame changes.
        _file->SetContent(WriteJson(_values));
        _changed = false;
        try {
            co_await _workers.Run(&File::Write, _file);
        } catch (const std::exception& error) {
            LogError("Preferences are not saved: {}", error.what());
            _changed = true;  // The next change or flush tries again.
            break;
        }
    }
    _saving = false;
}
