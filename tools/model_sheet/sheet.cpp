#include "sheet.h"

#include <algorithm>

namespace {

constexpr float Margin = 0.3f;
const Quaternion Down = Quaternion::FromEuler({45, 0, 0});

}  // namespace

void Sheet::Add(const Model& model, const ModelPose& pose) {
    const auto& [low, high] = model.extent;
    const float reach = std::max({-low.x, -low.z, high.x, high.z, 0.2f});
    _stands.push_back({&model, pose.Places(), 2.4f * reach + 0.2f, {}});
}

void Sheet::Arrange() {
    float area = 0;
    for (const Stand& stand : _stands) area += stand.width * stand.Depth();
    const float rowWidth = std::clamp(1.3f * std::sqrt(area), 2.0f, 24.0f);

    float x = 0, z = 0, depth = 0;
    for (Stand& stand : _stands) {
        if (x > 0 && x + stand.width > rowWidth) {
            x = 0;
            z -= depth;
            depth = 0;
        }
        stand.place = {x + stand.width / 2, 0, z - stand.Depth() + stand.width / 2};
        depth = std::max(depth, stand.Depth());
        x += stand.width;
    }
    _width = rowWidth + 2 * Margin;
    _depth = (depth - z) * std::sin(Radians(45)) + 2 * Margin;

    MeshData meadow;
    meadow.AddFace({{-50, 0, -150}, {-50, 0, 50}, {100, 0, 50}, {100, 0, -150}}, Color::Hex(0x94AB58));
    _meadow.Replace(std::move(meadow));
}

void Sheet::Draw(DrawList& list) const {
    list.Draw(_meadow, _grass, {});
    for (const Stand& stand : _stands) {
        // Turns the model's front to the camera. Buildings look along -z, figures along +z.
        const float turn = stand.model->FindPart("figure") ? 212.0f : 32.0f;
        const Matrix4 place = Matrix4::Placed(stand.place, Quaternion::FromEuler({0, turn, 0}));
        for (size_t i = 0; i < stand.parts.size(); ++i)
            list.Draw(stand.model->parts[i].mesh, _surface, place * stand.parts[i]);
    }
}

Camera Sheet::View() const {
    const float backRow = (2 * Margin - _depth) / std::sin(Radians(45));
    return {.position = Vector3{_width / 2 - Margin, 0, backRow / 2} - Down * Vector3{0, 0, 60},
            .rotation = Down,
            .orthographicSize = _depth / 2,
            .far = 200};
}
