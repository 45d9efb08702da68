#include "engine/ui/paint/sprites.h"

#include "engine/base/guarded.h"
#include "engine/base/log.h"
#include "engine/draw/packed_picture.h"
#include "engine/files/files.h"

Sprites::Sprites(const std::filesystem::path& data) : _data(data) {
    std::vector<SpriteEntry> entries;
    ReadJson(ReadFile(data / "Sprites.json").value_or("[]"), entries, "Sprites.json");
    for (SpriteEntry& entry : entries) {
        const std::string name = std::filesystem::path(entry.path).filename();
        Known& known = _byPath[entry.path];
        known.entry = std::move(entry);
        _byName.emplace(name, &known);
        constexpr std::string_view Infix = "_icon_";
        if (const size_t infix = name.find(Infix); infix != name.npos) {
            const std::string key = name.substr(infix + Infix.size());
            _byInlineName.emplace(key, &known);
            _byInlineName.emplace(name.substr(0, infix + 1) + key, &known);
        }
    }
}

SpriteRef Sprites::Find(std::string_view name) {
    if (const auto known = _byName.find(name); known != _byName.end()) return Load(*known->second);
    const auto known = _byPath.find(name);
    return known == _byPath.end() ? nullptr : Load(known->second);
}

SpriteRef Sprites::Get(std::string_view name) {
    if (SpriteRef sprite = Find(name)) return sprite;
    if (!_reported.contains(name)) LogError("There is no sprite \"{}\".", *_reported.emplace(name).first);
    if (!_standIn) _standIn = Find("missing");
    if (!_standIn) _standIn = std::make_shared<Sprite>("missing", Texture(1, 1, std::vector{Color::Hex(0xFF00FF)}));
    return _standIn;
}

SpriteRef Sprites::GetInline(std::string_view name) {
    const auto known = _byInlineName.find(name);
    return known == _byInlineName.end() || _byName.contains(name) ? Get(name) : Get(known->second->entry.path);
}

std::vector<std::string> Sprites::PathsIn(std::string_view folder) const {
    std::vector<std::string> paths;
    for (const auto& [path, known] : _byPath) {
        if (path.starts_with(folder) && path.rfind('/') == folder.size()) paths.push_back(path);
    }
    return paths;
}

void Sprites::UnloadUnused() {
    for (auto& [path, known] : _byPath) {
        if (known.sprite.use_count() == 1) known.sprite.reset();
    }
}

SpriteRef Sprites::Load(Known& known) {
    if (known.sprite) return known.sprite;
    const auto& [path, border, overhang] = known.entry;
    Guarded(path, [&] {
        const std::string packed = ReadFile(_data / (path + ".picture")).value_or("");
        known.sprite = std::make_shared<Sprite>(path, UnpackPicture(packed), border, overhang);
    });
    return known.sprite;
}
