/*
 * Fills the game's icon folder from two sources: SVG files in the content, and portraits drawn
 * from models. Both ways end with a Cairo image that Save() turns into a packed picture. For each
 * icon a SpriteEntry is added to a list, which PackIcons() starts and PackPortraits() extends
 * through the caller's vector. Mistakes in an SVG go to `problems` and don't stop the remaining
 * icons.
 */
#include "packer/icons.h"

#include <librsvg/rsvg.h>

#include <memory>
#include <regex>
#include <set>

#include "engine/draw/packed_picture.h"
#include "engine/files/files.h"
#include "engine/model/models.h"
#include "engine/ui/paint/sprite.h"
#include "packer/portrait.h"
#include "packer/source_file.h"
#include "sim/data/rows/building_rows.h"
#include "sim/data/rows/enemy_rows.h"
#include "sim/data/rows/unit_rows.h"
#include "sim/data/tables/configurator.h"

namespace {

constexpr int Size = 128, PortraitSize = 192, LargestSize = 1536;  // In pixels.

// One deleter for all C objects used here; the pointer's type picks the overload. A unique_ptr
// skips its deleter for null, so a picture that failed to load needs no special case.
struct Release {
    void operator()(RsvgHandle* picture) const { g_object_unref(picture); }
    void operator()(GError* error) const { g_error_free(error); }
    void operator()(cairo_surface_t* surface) const { cairo_surface_destroy(surface); }
    void operator()(cairo_t* canvas) const { cairo_destroy(canvas); }
};
template <typename T>
using Owned = std::unique_ptr<T, Release>;

// Expects an ARGB32 image. Cairo keeps the top row first, but the loop starts at the last row, so
// the packed bytes begin with the bottom row. The flush must come before the pixels are read
// directly, because Cairo may still hold back drawing.
void Save(cairo_surface_t* image, const std::filesystem::path& file) {
    cairo_surface_flush(image);
    const int width = cairo_image_surface_get_width(image), height = cairo_image_surface_get_height(image);
    std::vector<uint8_t> bytes;
    bytes.reserve(size_t(width) * height * sizeof(Rgba));
    for (int row = height - 1; row >= 0; --row) {
        // Rows are found by the stride, which may be larger than the width times four.
        const uint8_t* from = cairo_image_surface_get_data(image) + row * cairo_image_surface_get_stride(image);
        for (const uint8_t* pixel = from; pixel < from + width * sizeof(Rgba); pixel += sizeof(Rgba)) {
            const int alpha = pixel[3];  // Cairo multiplies colours by their opacity, and stores blue first.
            // Undoes the multiplication, rounding to the nearest value: a part of 64 at opacity
            // 128 becomes (64 * 255 + 64) / 128 = 128. Fully transparent pixels are copied as they
            // are, since dividing by their opacity would divide by zero.
            for (const int part : {2, 1, 0})
                bytes.push_back(alpha == 0 ? pixel[part] : uint8_t((pixel[part] * 255 + alpha / 2) / alpha));
            bytes.push_back(pixel[3]);
        }
    }
    WriteFile(file, PackPicture(Texture::FromBytes(width, height, std::move(bytes))));
}

// Reads an attribute of the SVG's root element, such as data-border="12, 8".
template <typename T>
T Attribute(const std::string& svg, const std::string& name, T value, std::string_view brackets = "{}") {
    // The space in front keeps a search for width from matching the end of stroke-width.
    const size_t start = svg.find(" " + name + "=\"");
    // Accepts only a match before the > that closes the root element, so attributes of inner
    // shapes don't count. If nothing is found, `start` is the largest size_t, the comparison fails
    // and the default is returned.
    if (start < svg.find('>', svg.find("<svg"))) {
        // The 3 skips the space, the equals sign and the opening quote.
        const size_t from = start + name.size() + 3;
        // The brackets make the bare text valid JSON: with "[{}]", the text 12, 8 is read as [12,
        // 8].
        ReadJson(fmt::format(fmt::runtime(brackets), svg.substr(from, svg.find('"', from) - from)), value, name);
    }
    return value;
}

// Draws an SVG into a packed picture. Returns an error, or an empty text.
std::string Draw(const std::string& svg, const std::filesystem::path& file) {
    // The SVG gives its sides in units, which are converted to pixels here. A missing side becomes
    // `Size` pixels, hence the division in the default. The cast cuts off fractions, so a side of
    // less than one pixel becomes 0 and is refused below.
    const auto pixels = [&](const char* side) {
        return int(Attribute(svg, side, Size / Sprite::PixelsPerUnit) * Sprite::PixelsPerUnit);
    };
    const int width = pixels("width"), height = pixels("height");
    if (std::min(width, height) < 1 || std::max(width, height) > LargestSize) return "it is too small or too large";
    GError* error = nullptr;
    const Owned<RsvgHandle> picture(
        rsvg_handle_new_from_data(reinterpret_cast<const guint8*>(svg.data()), svg.size(), &error));
    const Owned<cairo_surface_t> image(cairo_image_surface_create(CAIRO_FORMAT_ARGB32, width, height));
    const Owned<cairo_t> canvas(cairo_create(image.get()));
    const RsvgRectangle whole = {0, 0, double(width), double(height)};
    // Rendering is skipped if loading failed, so `error` is set by one of the two calls at most.
    // The temporary owner frees it only after the message has been copied into the returned
    // string.
    if (!picture || !rsvg_handle_render_document(picture.get(), canvas.get(), &whole, &error))
        return Owned<GError>(error)->message;
    Save(image.get(), file);
    return "";
}

}  // namespace

std::vector<SpriteEntry> PackIcons(const std::filesystem::path& content, const std::filesystem::path& data,
                                   Problems& problems) {
    const std::filesystem::path source = content / "icons", target = data / "Icons";
    std::filesystem::create_directories(target);
    // Both files are searched as plain text, so a colour must be written with the same upper and
    // lower case as there.
    const std::string colors =
        ReadFile(content / "models/palette.json").value_or("") + ReadFile(content / "theme.json").value_or("");
    std::vector<SpriteEntry> entries;
    std::set<std::string> names;  // Names are unique over all folders, because templates name icons without a folder.
    for (const std::filesystem::path& path : FilesIn(source, ".svg")) {
        const std::filesystem::path name = path.lexically_relative(source);
        const std::string svg = ReadFile(path).value_or("");
        static const std::regex Color("#[0-9a-fA-F]{6}");
        for (auto color = std::sregex_iterator(svg.begin(), svg.end(), Color); color != std::sregex_iterator();
             ++color) {
            if (colors.find(color->str()) == std::string::npos)
                problems.Add(name.generic_string(), "", "", "the palette has no {}", color->str());
        }
        // A repeated name is reported, but its icon is still drawn, because the target keeps the
        // folders.
        if (!names.insert(name.stem()).second)
            problems.Add(name.generic_string(), "", "", "another icon has this name, too");
        std::string error;
        try {
            error = Draw(svg, (target / name).replace_extension("picture"));
            // The key is the path without its extension: icons/InGame/gem.svg is saved as
            // Icons/InGame/gem.picture and listed as Icons/InGame/gem.
            entries.push_back({("Icons" / name).replace_extension().generic_string(),
                               Attribute(svg, "data-border", Edges{}, "[{}]"),
                               Attribute(svg, "data-overhang", Edges{}, "[{}]")});
        } catch (const JsonError& wrong) {
            error = wrong.what();
        }
        if (!error.empty()) problems.Add(name.generic_string(), "", "", "{}", error);
    }
    return entries;
}

// Expects `entries` to hold what was packed before, and only appends. A model that doesn't exist
// is passed over silently, so optional variants can simply be tried.
void PackPortraits(const Configurator& tables, Models& models, Color teamCloth, const std::filesystem::path& data,
                   std::vector<SpriteEntry>& entries) {
    const auto draw = [&](const std::string& model, const std::string& icon, std::optional<Color> cloth = {}) {
        if (!models.Has(model)) return;
        std::vector<uint32_t> pixels = DrawPortrait(models.Get(model), PortraitSize, cloth);
        // The surface borrows the memory of `pixels` instead of copying it. The vector is declared
        // first and so outlives the surface. The last argument is the stride in bytes.
        const Owned<cairo_surface_t> image(
            cairo_image_surface_create_for_data(reinterpret_cast<unsigned char*>(pixels.data()), CAIRO_FORMAT_ARGB32,
                                                PortraitSize, PortraitSize, 4 * PortraitSize));
        Save(image.get(), data / "Icons" / (icon + ".picture"));
        entries.push_back({"Icons/" + icon});
    };
    for (const BuildingConfig& building : tables.Get<BuildingConfig>()) {
        const std::string icon = "InGame/BuildingIcons/building_icon_" + building.key;
        // A wall's icon shows the piece that joins three neighbours.
        const bool isWall = building.building_type == BuildingTypeType::WALL;
        draw(building.key + (isWall ? "_4" : ""), icon);
        draw(building.key + "_final", icon + "_final");
    }
    for (const SoldierGroupConfig& group : tables.Get<SoldierGroupConfig>()) {
        const std::string model = "soldier_" + group.soldier_key_prefix;
        const std::string icon = "InGame/SoldierIcons/soldier_icon_" + group.soldier_key_prefix;
        // Gives four icons from one model: plain and _teamcolor, each also with the ending _final.
        // Only the _teamcolor ones get the team's cloth.
        for (const char* level : {"", "_final"}) {
            draw(model, icon + level);
            draw(model, icon + "_teamcolor" + level, teamCloth);
        }
    }
    std::set<std::string> drawn = {""};  // Names to skip: those already drawn, and "" for enemies without a group.
    for (const EnemyConfig& enemy : tables.Get<EnemyConfig>()) {
        for (const std::string& name : {enemy.key, enemy.enemy_group}) {
            // insert() reports true only for a new name, so the first enemy of a group in table
            // order provides the group's icon.
            if (drawn.insert(name).second) draw(enemy.prefab_key, "OnlyExternal/EnemyIcon/enemy_icon_" + name);
        }
    }
}
