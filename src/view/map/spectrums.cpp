#include "view/map/spectrums.h"

#include <algorithm>
#include <vector>

#include "engine/base/log.h"

namespace {

constexpr int Steps = 16;  // Along each side of the cube of colours.

struct Grade {
    std::string_view name;
    float saturation = 1;
    float contrast = 0;           // Above 0 the darks grow darker and the lights lighter.
    Vector3 shadows, highlights;  // Added to dark and to light colours.
};

constexpr Grade Grades[] = {
    {"spring", 1.02f, 0.2f, {-0.01f, 0.01f, 0.05f}, {0.03f, 0.02f, -0.01f}},
    {"autumn", 1.0f, 0.2f, {0.03f, 0, 0.03f}, {0.06f, 0.01f, -0.04f}},
    {"moonlight", 1.0f, 0.15f, {-0.04f, 0.01f, 0.09f}, {0.1f, 0.06f, 0}},
};

Color Graded(Vector3 color, const Grade& grade) {
    const float brightness = Dot(color, Vector3{0.3f, 0.59f, 0.11f});
    const Vector3 tinted = Lerp(Vector3{brightness, brightness, brightness}, color, grade.saturation) +
                           Lerp(grade.shadows, grade.highlights, brightness);
    const auto steepened = [&](float part) {
        part = std::clamp(part, 0.0f, 1.0f);
        return Lerp(part, part * part * (3 - 2 * part), grade.contrast);
    };
    return {steepened(tinted.x), steepened(tinted.y), steepened(tinted.z)};
}

Grade FindGrade(std::string_view name) {
    const auto grade = std::ranges::find(Grades, name, &Grade::name);
    if (grade != std::end(Grades)) return *grade;
    LogError("There is no spectrum called {}.", name);
    return {};
}

}  // namespace

std::shared_ptr<const Texture> MakeColorLookUpTable(std::string_view name) {
    const Grade grade = FindGrade(name);
    std::vector<Color> colors;
    for (int green = 0; green < Steps; ++green) {
        for (int blue = 0; blue < Steps; ++blue) {
            for (int red = 0; red < Steps; ++red)
                colors.push_back(Graded(Vector3{float(red), float(green), float(blue)} / (Steps - 1), grade));
        }
    }
    return std::make_shared<Texture>(Steps * Steps, Steps, colors, TextureOptions{TextureFilter::Smooth});
}
