#include "packer/icons.h"

#include <librsvg/rsvg.h>

#include <memory>
#include <regex>

#include "engine/files/files.h"
#include "engine/model/models.h"
#include "packer/portrait.h"
#include "packer/source_file.h"
#include "sim/data/building_rows.h"
#include "sim/data/configurator.h"
#include "sim/data/enemy_rows.h"
#include "sim/data/unit_rows.h"

namespace {

constexpr int Size = 128;  // In pixels.

struct Release {
    void operator()(RsvgHandle* picture) const { g_object_unref(picture); }
    void operator()(GError* error) const { g_error_free(error); }
    void operator()(cairo_surface_t* surface) const { cairo_surface_destroy(surface); }
    void operator()(cairo_t* canvas) const { cairo_destroy(canvas); }
};
template <typename T>
using Owned = std::unique_ptr<T, Release>;

void Save(cairo_surface_t* image, const std::filesystem::path& file) {
    std::filesystem::create_directories(file.parent_path());
    const cairo_status_t status = cairo_surface_write_to_png(image, file.c_str());
    if (status != CAIRO_STATUS_SUCCESS)
        throw std::runtime_error(fmt::format("{}: {}", file.string(), cairo_status_to_string(status)));
}

// Tells what is wrong, if anything.
std::string Draw(const std::string& svg, const std::filesystem::path& file) {
    GError* error = nullptr;
    const Owned<RsvgHandle> picture(
        rsvg_handle_new_from_data(reinterpret_cast<const guint8*>(svg.data()), svg.size(), &error));
    const Owned<cairo_surface_t> image(cairo_image_surface_create(CAIRO_FORMAT_ARGB32, Size, Size));
    const Owned<cairo_t> canvas(cairo_create(image.get()));
    const RsvgRectangle whole = {0, 0, Size, Size};
    if (!picture || !rsvg_handle_render_document(picture.get(), canvas.get(), &whole, &error))
        return Owned<GError>(error)->message;
    Save(image.get(), file);
    return "";
}

}  // namespace

void PackIcons(const std::filesystem::path& source, const std::filesystem::path& palette,
               const std::filesystem::path& target, Problems& problems) {
    std::filesystem::create_directories(target);
    const std::string colors = ReadFile(palette).value_or("");
    for (const std::filesystem::path& path : FilesIn(source, ".svg")) {
        const std::filesystem::path name = path.lexically_relative(source);
        const std::string svg = ReadFile(path).value_or("");
        static const std::regex Color("#[0-9a-fA-F]{6}");
        for (auto color = std::sregex_iterator(svg.begin(), svg.end(), Color); color != std::sregex_iterator();
             ++color) {
            if (colors.find(color->str()) == std::string::npos)
                problems.Add(name.generic_string(), "", "", "the palette has no {}", color->str());
        }
        const std::string error = Draw(svg, (target / name).replace_extension("png"));
        if (!error.empty()) problems.Add(name.generic_string(), "", "", "{}", error);
    }
}

void PackPortraits(const Configurator& tables, Models& models, const std::filesystem::path& target) {
    const auto draw = [&](const std::string& model, const std::string& icon) {
        if (!models.Has(model)) return;
        std::vector<uint32_t> pixels = DrawPortrait(models.Get(model), Size);
        const Owned<cairo_surface_t> image(cairo_image_surface_create_for_data(
            reinterpret_cast<unsigned char*>(pixels.data()), CAIRO_FORMAT_ARGB32, Size, Size, 4 * Size));
        Save(image.get(), target / (icon + ".png"));
    };
    for (const BuildingConfig& building : tables.Get<BuildingConfig>()) {
        const std::string icon = "InGame/BuildingIcons/building_icon_" + building.key;
        const bool isWall = building.building_type == BuildingTypeType::WALL;  // Known by a piece that joins others.
        draw(building.key + (isWall ? "_4" : ""), icon);
        draw(building.key + "_final", icon + "_final");
    }
    for (const SoldierGroupConfig& group : tables.Get<SoldierGroupConfig>()) {
        for (const char* level : {"", "_final"})
            draw("soldier_" + group.soldier_key_prefix,
                 "InGame/SoldierIcons/soldier_icon_" + group.soldier_key_prefix + level);
    }
    for (const EnemyConfig& enemy : tables.Get<EnemyConfig>())
        draw(enemy.prefab_key, "OnlyExternal/EnemyIcon/enemy_icon_" + enemy.key);
}
