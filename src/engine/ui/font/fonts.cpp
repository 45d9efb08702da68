/*
 * Finds a face that can show a character, opening font files only when they are first needed.
 * FaceFor walks the theme's list, FaceOf turns an entry and the character's script into a file
 * name, and Open loads that file from the folders that FindInstalled has searched. Results are
 * remembered at both levels, failures included.
 */
#include "engine/ui/font/fonts.h"

#include <unicode/uscript.h>

#include <algorithm>
#include <array>
#include <stdexcept>
#include <system_error>

#include "engine/base/guarded.h"

namespace {

// For a punctuation mark or an accent that several scripts share, returns one of them.
UScriptCode ScriptOf(char32_t character) {
    std::array<UScriptCode, 64> scripts{USCRIPT_COMMON};
    UErrorCode failure = U_ZERO_ERROR;
    const UScriptCode script = uscript_getScript(UChar32(character), &failure);
    if (script != USCRIPT_COMMON && script != USCRIPT_INHERITED) return script;
    // A character without such a list gets its own script back.
    uscript_getScriptExtensions(UChar32(character), scripts.data(), int32_t(scripts.size()), &failure);
    return scripts.front();
}

// As in the names of font files: "CanadianAboriginal".
std::string NameOf(UScriptCode script) {
    const char* name = uscript_getName(script);  // Null if the character was out of range.
    std::string withoutGaps = name ? name : "None";
    std::erase(withoutGaps, '_');
    return withoutGaps;
}

}  // namespace

const FontFace* Fonts::FaceFor(const FontFiles& font, char32_t character, Prefer prefer) {
    const FontFace* standIn = nullptr;
    const size_t count = font.faces.size();
    for (size_t tried = 0; tried < count; ++tried) {
        // With three faces, Prefer::Last tries 2, 1 and 0.
        const FontFace* face = FaceOf(font.faces[prefer == Prefer::First ? tried : count - 1 - tried], character);
        if (face && face->Has(character)) return face;
        // The first face that could be opened stands in if none has the character.
        if (!standIn) standIn = face;
    }
    return standIn;
}

const FontFace* Fonts::FaceOf(const FontFiles::Face& face, char32_t character) {
    const size_t wildcard = face.file.find('*');
    const bool dependsOnScript = wildcard != std::string::npos;
    const UScriptCode script = dependsOnScript ? ScriptOf(character) : USCRIPT_COMMON;
    // The key holds the entry's address, so the theme's entries must stay in place and keep their
    // file names.
    const auto [known, isNew] = _ofTheme.try_emplace({&face, script});
    if (isNew) {
        std::string file = face.file;
        if (dependsOnScript) file.replace(wildcard, 1, NameOf(script));
        known->second = Open(file, face.index, dependsOnScript);
    }
    return known->second;
}

const FontFace* Fonts::Open(const std::string& file, int index, bool isOptional) {
    const auto [entry, isNew] = _byFile.try_emplace({file, index});
    std::unique_ptr<FontFace>& opened = entry->second;
    // Null here means an earlier attempt failed; it is neither repeated nor reported again.
    if (!isNew) return opened.get();
    if (_installed.empty()) FindInstalled();
    const auto installed = _installed.find(file);
    if (installed == _installed.end() && isOptional) return nullptr;
    Guarded("A font is missing", [&] {
        if (installed == _installed.end()) throw std::runtime_error(file + " is not installed");
        // The new entry is already counted and none is ever removed, so numbers start at 1 and
        // stay unique.
        opened = std::make_unique<FontFace>(installed->second, index, uint32_t(_byFile.size()));
    });
    return opened.get();
}

void Fonts::FindInstalled() {
    for (const char* folder : {"/usr/share/fonts", "/usr/local/share/fonts", "/system/fonts"}) {
        std::error_code error;
        // With an error code, a folder that doesn't exist ends the loop instead of throwing.
        for (std::filesystem::recursive_directory_iterator entry(folder, error), end; !error && entry != end;
             entry.increment(error)) {
            // The first path wins if a file name occurs twice.
            _installed.emplace(entry->path().filename().string(), entry->path());
        }
    }
}
