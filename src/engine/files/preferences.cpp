#include "engine/files/preferences.h"

#include "engine/base/log.h"
#include "engine/files/paths.h"
#include "engine/record/json.h"

Preferences::Preferences(std::filesystem::path file, MainThread& mainThread, Workers& workers, FileAccess access)
    : _file("Preferences", file, mainThread, workers, access, [this] { return WriteJson(_values); }) {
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
}

template <typename T>
void Preferences::Set(OrderedMap<std::string, T>& values, std::string_view key, T value) {
    const T* known = values.Find(key);
    if (known && *known == value) return;
    Erase(key);  // It may have had another type.
    values.TryAdd(key, std::move(value));
    _file.Changed();
}
