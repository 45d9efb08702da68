#pragma once

#include <filesystem>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <utility>

#include "engine/ui/font/font_face.h"
#include "engine/ui/paint/theme.h"

// The faces of the theme's fonts. The app has one Fonts.
class Fonts {
public:
    enum class Prefer { First, Last };

    // Returns a face that has the character, otherwise the first face. Null if all files are missing.
    const FontFace* FaceFor(const FontFiles& font, char32_t character, Prefer prefer = Prefer::First);

private:
    const FontFace* Open(const FontFiles::Face& face);
    std::filesystem::path PathOf(const std::string& file);

    std::map<std::string, std::filesystem::path> _installed;  // The paths of font files, by file name.
    std::map<std::pair<std::string, int>, std::unique_ptr<FontFace>> _byFile;
    std::map<const FontFiles::Face*, const FontFace*> _ofTheme;  // Finds a face without comparing file names.
};
