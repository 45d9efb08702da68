#include "engine/ui/font/fonts.h"

#include <stdexcept>
#include <system_error>

#include "engine/base/guarded.h"

const FontFace* Fonts::FaceFor(const FontFiles& font, char32_t character, Prefer prefer) {
    const FontFace *first = nullptr, *found = nullptr;
    for (const FontFiles::Face& file : font.faces) {
        const FontFace* face = Open(file);
        if (!first) first = face;
        if (face && face->Has(character)) found = face;
        if (found && prefer == Prefer::First) break;
    }
    return found ? found : first;
}

const FontFace* Fonts::Open(const FontFiles::Face& face) {
    if (const auto known = _ofTheme.find(&face); known != _ofTheme.end()) return known->second;
    const auto [entry, isNew] = _byFile.try_emplace({face.file, face.index});
    std::unique_ptr<FontFace>& opened = entry->second;
    if (isNew) {
        Guarded("A font is missing",
                [&] { opened = std::make_unique<FontFace>(PathOf(face.file), face.index, uint32_t(_byFile.size())); });
    }
    return _ofTheme[&face] = opened.get();
}

std::filesystem::path Fonts::PathOf(const std::string& file) {
    if (_installed.empty()) {
        for (const char* folder : {"/usr/share/fonts", "/usr/local/share/fonts", "/system/fonts"}) {
            std::error_code error;
            for (std::filesystem::recursive_directory_iterator entry(folder, error), end; !error && entry != end;
                 entry.increment(error)) {
                _installed.emplace(entry->path().filename().string(), entry->path());
            }
        }
    }
    const auto found = _installed.find(file);
    if (found == _installed.end()) throw std::runtime_error(file + " is not installed");
    return found->second;
}
