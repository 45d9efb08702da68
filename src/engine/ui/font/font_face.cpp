/*
 * Opens one face of a font file in both HarfBuzz and FreeType, which read the same bytes. HarfBuzz
 * turns characters into glyph indices and advances in Shape, and Rasterise hands such an index to
 * FreeType to get pixels. Outlines are slanted, shifted, grown and then rendered, while colour
 * pictures are scaled by averaging. The const methods still change the shared buffer, stroker and
 * face size in Handles, so one face must not be used by two threads at once.
 */
#include "engine/ui/font/font_face.h"

#include <ft2build.h>
#include <hb.h>
#include FT_FREETYPE_H
#include FT_GLYPH_H
#include FT_OUTLINE_H
#include FT_STROKER_H

#include <algorithm>
#include <cmath>
#include <span>
#include <stdexcept>

namespace {

// FreeType counts in 64ths of a pixel.
FT_Pos InSixtyFourths(float pixels) { return std::lround(pixels * 64); }

GlyphBitmap CopyOfBitmap(const FT_BitmapGlyphRec& glyph) {
    const int width = int(glyph.bitmap.width), height = int(glyph.bitmap.rows);
    // FreeType gives the top edge above the baseline, so a top of 10 and a height of 12 put the
    // bottom at -2.
    GlyphBitmap copy{glyph.left, glyph.top - height, width, height, {}};
    copy.pixels.reserve(size_t(width * height));
    // FreeType's rows run from the top down here, but GlyphBitmap starts at the bottom.
    for (int row = height - 1; row >= 0; --row) {
        // Premultiplied white has the coverage in all four channels.
        for (const uint8_t covered : std::span(glyph.bitmap.buffer + row * glyph.bitmap.pitch, size_t(width)))
            copy.pixels.push_back({covered, covered, covered, covered});
    }
    return copy;
}

// The pixels [first, end) of a picture's row or column that become one pixel when the picture shrinks.
struct PixelRange {
    int first, end;

    static PixelRange Of(int pixel, int shrunkLength, int length) {
        // Shrinking 5 pixels to 2 gives [0, 2) and [2, 5): the ranges meet without gaps.
        const int first = pixel * length / shrunkLength;
        // A range has at least one pixel even when the picture is enlarged, or AverageOf would
        // divide by zero.
        return {first, std::max((pixel + 1) * length / shrunkLength, first + 1)};
    }
};

// The channels can be averaged separately because FreeType's BGRA pixels are premultiplied.
Rgba AverageOf(const FT_Bitmap& picture, PixelRange columns, PixelRange rows) {
    int red = 0, green = 0, blue = 0, opacity = 0;
    for (int row = rows.first; row < rows.end; ++row) {
        for (int column = columns.first; column < columns.end; ++column) {
            const uint8_t* pixel = picture.buffer + row * picture.pitch + column * 4;
            blue += pixel[0];
            green += pixel[1];
            red += pixel[2];
            opacity += pixel[3];
        }
    }
    const int count = (columns.end - columns.first) * (rows.end - rows.first);
    return {uint8_t(red / count), uint8_t(green / count), uint8_t(blue / count), uint8_t(opacity / count)};
}

}  // namespace

struct FontFace::Handles {
    hb_blob_t* file = nullptr;  // The font file, shared by HarfBuzz and FreeType.
    hb_font_t* font = nullptr;
    hb_buffer_t* buffer = hb_buffer_create();
    float unitsPerEm = 1;

    FT_Library library = nullptr;
    FT_Face face = nullptr;
    FT_Stroker stroker = nullptr;
    float size = 0;  // The size to which `face` is set.

    // The stroker goes before the library that it belongs to, and FT_Done_FreeType closes the face
    // as well. The file goes last, since the face reads from its bytes.
    ~Handles() {
        FT_Stroker_Done(stroker);
        FT_Done_FreeType(library);
        hb_buffer_destroy(buffer);
        hb_font_destroy(font);
        hb_blob_destroy(file);
    }
};

FontFace::FontFace(const std::filesystem::path& file, int index, uint32_t itsNumber)
    : number(itsNumber), _handles(std::make_unique<Handles>()) {
    Handles& own = *_handles;
    own.file = hb_blob_create_from_file(file.c_str());
    unsigned length = 0;
    const auto* bytes = reinterpret_cast<const FT_Byte*>(hb_blob_get_data(own.file, &length));
    // Each call returns nonzero on failure, and the first failure skips the rest. FreeType doesn't
    // copy the bytes, so the blob must outlive the face. A file that can't be read gives an empty
    // blob and ends here too.
    if (FT_Init_FreeType(&own.library) || FT_New_Memory_Face(own.library, bytes, length, index, &own.face) ||
        FT_Stroker_New(own.library, &own.stroker)) {
        throw std::runtime_error(file.string() + " is not a font");
    }
    hb_face_t* face = hb_face_create(own.file, unsigned(index));
    own.font = hb_font_create(face);
    own.unitsPerEm = float(hb_face_get_upem(face));
    // The font holds its own reference to the face.
    hb_face_destroy(face);
}

FontFace::~FontFace() = default;

bool FontFace::Has(char32_t character) const {
    hb_codepoint_t glyph = 0;
    return hb_font_get_nominal_glyph(_handles->font, character, &glyph);
}

// A colour font without fixed sizes counts as not coloured, because ShrinkPicture needs a stored
// size to start from.
bool FontFace::IsColored() const { return FT_HAS_COLOR(_handles->face) && FT_HAS_FIXED_SIZES(_handles->face); }

void FontFace::Shape(std::u32string_view text, size_t first, size_t end, bool rightToLeft,
                     std::vector<ShapedGlyph>& glyphs) const {
    constexpr hb_feature_t NoLigatures = {HB_TAG('l', 'i', 'g', 'a'), 0, HB_FEATURE_GLOBAL_START,
                                          HB_FEATURE_GLOBAL_END};
    hb_buffer_t* buffer = _handles->buffer;
    hb_buffer_clear_contents(buffer);
    // Arabic letters also join those beyond [first, end).
    hb_buffer_add_utf32(buffer, reinterpret_cast<const uint32_t*>(text.data()), int(text.size()), unsigned(first),
                        int(end - first));
    hb_buffer_set_direction(buffer, rightToLeft ? HB_DIRECTION_RTL : HB_DIRECTION_LTR);
    // Some glyphs have different shapes in other languages.
    hb_buffer_set_language(buffer, hb_language_from_string("zh-Hans", -1));
    // Fills in only what is still unset, such as the script; the direction and the language stay.
    hb_buffer_guess_segment_properties(buffer);
    hb_shape(_handles->font, buffer, &NoLigatures, 1);
    // HarfBuzz returns such a run from left to right, so this restores the order of reading.
    if (rightToLeft) hb_buffer_reverse(buffer);

    unsigned count = 0;
    const hb_glyph_info_t* shaped = hb_buffer_get_glyph_infos(buffer, &count);
    const hb_glyph_position_t* places = hb_buffer_get_glyph_positions(buffer, nullptr);
    const float em = _handles->unitsPerEm;
    for (unsigned glyph = 0; glyph < count; ++glyph) {
        const hb_glyph_position_t& place = places[glyph];
        // The cluster counts from the start of the whole text, not from `first`. An advance of 500
        // in an em of 1000 units becomes 0.5.
        glyphs.push_back({this, shaped[glyph].codepoint, shaped[glyph].cluster, float(place.x_advance) / em,
                          Vector2{float(place.x_offset), float(place.y_offset)} / em});
    }
}

GlyphBitmap FontFace::Rasterise(uint32_t glyph, const GlyphForm& form) const {
    Handles& own = *_handles;
    // Pictures follow only the size; the shift, outline, slant and hinting of the form have no
    // effect on them.
    if (IsColored()) return ShrinkPicture(glyph, form.size);
    if (own.size != form.size && FT_Set_Char_Size(own.face, 0, InSixtyFourths(form.size), 72, 72)) return {};
    // Set only after success, so that a failed size is tried again next time.
    own.size = form.size;

    // Light hinting moves nothing sideways, so the glyph keeps the width with which it was laid out.
    const FT_Int32 hinting = form.hinted ? FT_LOAD_TARGET_LIGHT : FT_LOAD_NO_HINTING;
    FT_Glyph image = nullptr;
    // Without embedded bitmaps the glyph is an outline, which the slant and the stroker need.
    // FT_Get_Glyph makes a copy that has to be released below.
    if (FT_Load_Glyph(own.face, glyph, hinting | FT_LOAD_NO_BITMAP) || FT_Get_Glyph(own.face->glyph, &image)) return {};

    // Slants about the middle of a small letter, so that the glyph stays centred between its neighbours.
    const float lean = form.slanted ? 0.2f : 0;
    FT_Matrix slant = {0x10000, FT_Fixed(lean * 0x10000), 0, 0x10000};
    // At a size of 40 the slant moves a point 10 pixels up by 2 to the right, and this shift takes
    // the 2 back.
    FT_Vector shift = {InSixtyFourths(form.shift - lean * form.size / 4), 0};
    FT_Glyph_Transform(image, &slant, &shift);
    if (form.outline > 0) {
        FT_Stroker_Set(own.stroker, InSixtyFourths(form.outline), FT_STROKER_LINECAP_ROUND, FT_STROKER_LINEJOIN_ROUND,
                       0);
        // Takes the outer border and replaces `image` with it, releasing the old glyph.
        FT_Glyph_StrokeBorder(&image, own.stroker, false, true);
    }
    // On success `image` becomes the bitmap and the outline is released. On failure it is still
    // the outline, so the cast is skipped, but FT_Done_Glyph is right in both cases.
    const bool failed = FT_Glyph_To_Bitmap(&image, FT_RENDER_MODE_NORMAL, nullptr, true);
    GlyphBitmap bitmap = failed ? GlyphBitmap{} : CopyOfBitmap(*reinterpret_cast<FT_BitmapGlyph>(image));
    FT_Done_Glyph(image);
    return bitmap;
}

GlyphBitmap FontFace::ShrinkPicture(uint32_t glyph, float size) const {
    const FT_Face face = _handles->face;
    // Uses the first stored size. This changes the face's size without touching `own.size`, which
    // only faces without pictures use.
    if (FT_Select_Size(face, 0) || FT_Load_Glyph(face, glyph, FT_LOAD_COLOR)) return {};
    const FT_Bitmap& picture = face->glyph->bitmap;
    if (picture.pixel_mode != FT_PIXEL_MODE_BGRA) return {};

    const auto shrunk = [&](auto length) {
        // With a stored size of 100, a picture 120 wide becomes 30 wide at a size of 25.
        return int(std::lround(float(length) * size / float(face->size->metrics.y_ppem)));
    };
    const int width = shrunk(picture.width), height = shrunk(picture.rows);
    GlyphBitmap bitmap{shrunk(face->glyph->bitmap_left), shrunk(face->glyph->bitmap_top) - height, width, height, {}};
    // A width or height that rounds to 0 leaves the pixels empty.
    for (int row = height - 1; row >= 0; --row) {
        const PixelRange rows = PixelRange::Of(row, height, int(picture.rows));
        for (int column = 0; column < width; ++column)
            bitmap.pixels.push_back(AverageOf(picture, PixelRange::Of(column, width, int(picture.width)), rows));
    }
    return bitmap;
}
