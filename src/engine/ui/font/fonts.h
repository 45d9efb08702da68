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

    // Returns the first or the last face that has the character. Opens no more files than it needs for that.
    // If no face has it, returns any face, which draws a box. Null if all files are missing.
    const FontFace* FaceFor(const FontFiles& font, char32_t character, Prefer prefer = Prefer::First);

private:
    // Null if there is no such file. Only a file that the theme names itself is reported as missing.
    const FontFace* FaceOf(const FontFiles::Face& face, char32_t character);
    const FontFace* Open(const std::string& file, int index, bool isOptional);
    void FindInstalled();

    std::map<std::string, std::filesystem::path> _installed;  // The paths of font files, by file name.
    std::map<std::pair<std::string, int>, std::unique_ptr<FontFace>> _byFile;
    // Finds a face without comparing file names. The number is the script of a face that depends on it, otherwise 0.
    std::map<std::pair<const FontFiles::Face*, int>, const FontFace*> _ofTheme;
};
