#include "engine/screen/renderer.h"

#include <algorithm>
#include <cmath>

#include "engine/screen/card.h"

namespace {

// Colours are given as a screen shows them. Their square is near enough to the light that they stand for, and the root
// leads back exactly.
Vector4 Light(Color color, float intensity = 1) {
    return {color.r * color.r * intensity, color.g * color.g * intensity, color.b * color.b * intensity, 0};
}

Vector4 At(Vector3 place) { return {place.x, place.y, place.z, 1}; }

Vector4 SizeOf(int width, int height) { return {float(width), float(height), 1.0f / width, 1.0f / height}; }

ViewBlock Describe(const Camera& camera, const Surroundings& around, int width, int height) {
    ViewBlock view = {};
    view.toPicture = camera.ToPicture(float(width) / height);
    view.cameraPosition = At(camera.position);
    view.cameraRight = At(camera.rotation * Vector3{1, 0, 0});
    view.cameraUp = At(camera.rotation * Vector3{0, 1, 0});
    view.toSun = At(around.sunRotation * Vector3{0, 0, -1});
    view.sunLight = Light(around.sunColor, around.sunIntensity);
    view.skyLight = Light(around.skyColor);
    view.equatorLight = Light(around.equatorColor);
    view.groundLight = Light(around.groundColor);
    view.fogColor = {around.fogColor.r, around.fogColor.g, around.fogColor.b, around.fogColor.a};
    view.fogRange = {around.fogStart, 1 / std::max(around.fogEnd - around.fogStart, 0.001f), 0, 0};
    view.pictureSize = SizeOf(width, height);
    return view;
}

// What the sun sees of the part of the world that the camera sees up to `distance`.
Matrix4 SunView(const Camera& camera, float aspect, Quaternion sun, float distance, int mapSize) {
    Camera close = camera;
    close.far = std::min(camera.far, distance);
    const Matrix4 toWorld = close.ToPicture(aspect).Inverse();
    Vector3 low = {1e9f, 1e9f, 1e9f}, high = -low;
    for (int corner = 0; corner < 8; ++corner) {
        const auto side = [&](int axis) { return corner >> axis & 1 ? 1.0f : -1.0f; };
        const Vector4 place = toWorld * Vector4{side(0), side(1), side(2), 1};
        const Vector3 seen = sun.Inverse() * (Vector3{place.x, place.y, place.z} / place.w);
        low = {std::min(low.x, seen.x), std::min(low.y, seen.y), std::min(low.z, seen.z)};
        high = {std::max(high.x, seen.x), std::max(high.y, seen.y), std::max(high.z, seen.z)};
    }
    // Whole steps in size and place keep the shadows' edges still while the camera moves.
    const auto size = [](float from, float to) { return std::ceil((to - from) / 4 + 1) * 4; };
    const float width = size(low.x, high.x), height = size(low.y, high.y);
    const auto still = [&](float middle, float length) {
        const float pixel = length / mapSize;
        return std::floor(middle / pixel) * pixel;
    };
    constexpr float Before = 40;  // Things between the sun and the view throw their shadows into it.
    const Vector3 eye = {still((low.x + high.x) / 2, width), still((low.y + high.y) / 2, height), low.z - Before};
    return Matrix4::Orthographic(width, height, 0, high.z - eye.z) * Matrix4::View(sun * eye, sun);
}

// One triangle that reaches over all corners of the picture.
Mesh WholePicture() {
    MeshData data;
    data.vertices = {{{-1, -1, 0}, {}, {}, {0, 0}}, {{-1, 3, 0}, {}, {}, {0, 2}}, {{3, -1, 0}, {}, {}, {2, 0}}};
    data.indices = {0, 1, 2};
    return Mesh(std::move(data));
}

}  // namespace

// The renderer's work with the graphics card.
class Renderer::Pipeline {
public:
    Pipeline(Renderer& renderer, std::filesystem::path shaders)
        : _renderer(renderer), _screen(renderer._screen), _card(std::move(shaders)) {}

    void FreeAbandoned() { _card.FreeAbandoned(); }

    void DrawScene(const DrawList& list, const Camera& camera, const Surroundings& surroundings);
    void DrawInterface(const DrawList& list);
    void DrawInto(const Texture& texture, const DrawList& list, const Camera& camera, const Surroundings& surroundings);
    Texture Picture();

private:
    friend class ScenePicture;

    void ResizePicture();
    void DrawShadows(const DrawList& list, const Camera& camera, const Surroundings& surroundings, ViewBlock& view);
    void DrawPass(const DrawList& list, Pass pass, const Matrix4& toPicture);
    void RunFeatures(RenderFeature::Stage stage, const Camera& camera);
    void Cover(const Material& material);
    void Cover(const Material& material, const Texture& texture);
    std::shared_ptr<const Texture> CopyColors();

    Renderer& _renderer;
    Screen& _screen;
    Card _card;
    BatchList _batches;
    DrawList _coverList;
    Mesh _cover = WholePicture();
    std::shared_ptr<const Texture> _picture, _depth, _colorsSoFar;
    std::shared_ptr<const Texture> _shadowMap, _sideDepth;
};

void Renderer::Pipeline::DrawScene(const DrawList& list, const Camera& camera, const Surroundings& surroundings) {
    ResizePicture();
    ViewBlock view = Describe(camera, surroundings, _picture->Width(), _picture->Height());
    DrawShadows(list, camera, surroundings, view);

    _card.SetView(view);
    _card.Aim(_picture.get(), _depth.get());
    _card.Clear(camera.background);
    DrawPass(list, Pass::Opaque, view.toPicture);
    RunFeatures(RenderFeature::AfterSolid, camera);
    DrawPass(list, Pass::Transparent, view.toPicture);
    RunFeatures(RenderFeature::AfterAll, camera);

    _card.AimAtScreen(_screen.Framebuffer(), _screen.Width(), _screen.Height());
    _renderer.finish.Set("_Picture", _picture);
    Cover(_renderer.finish);
}

void Renderer::Pipeline::ResizePicture() {
    const auto scaled = [&](int size) { return std::max(1, int(float(size) * _renderer.renderScale)); };
    const int width = scaled(_screen.Width()), height = scaled(_screen.Height());
    if (_picture && _picture->Width() == width && _picture->Height() == height) return;
    _picture = std::make_shared<const Texture>(width, height, TextureOptions{TextureFilter::Smooth});
    _colorsSoFar = std::make_shared<const Texture>(width, height, TextureOptions{TextureFilter::Smooth});
    _depth = _card.MakeDepth(width, height, Card::DepthUse::Read);
}

void Renderer::Pipeline::DrawShadows(const DrawList& list, const Camera& camera, const Surroundings& surroundings,
                                     ViewBlock& view) {
    const bool wanted = _renderer.shadowDistance > 0 && surroundings.shadowStrength > 0;
    const int size = wanted ? _renderer.shadowMapSize : 1;  // Shaders need a map also when none is wanted.
    if (!_shadowMap || _shadowMap->Width() != size) _shadowMap = _card.MakeDepth(size, size, Card::DepthUse::Shadows);
    _card.SetShadowMap(*_shadowMap);
    if (!wanted) return;

    const float aspect = float(_picture->Width()) / _picture->Height();
    ViewBlock sun = view;
    sun.toPicture = SunView(camera, aspect, surroundings.sunRotation, _renderer.shadowDistance, size);
    _card.SetView(sun);
    _card.Aim(nullptr, _shadowMap.get());
    _card.Clear({});
    DrawPass(list, Pass::Shadow, sun.toPicture);

    view.toShadowMap = sun.toPicture;
    view.sunLight.w = surroundings.shadowStrength;
}

void Renderer::Pipeline::DrawPass(const DrawList& list, Pass pass, const Matrix4& toPicture) {
    _batches.Build(list, pass, toPicture);
    _card.Draw(_batches, pass, _renderer.globals);
}

void Renderer::Pipeline::RunFeatures(RenderFeature::Stage stage, const Camera& camera) {
    ScenePicture picture(*this, camera, *_picture);
    for (const RenderFeature& feature : _renderer.features) {
        if (feature.active && feature.stage == stage) feature.draw(picture);
    }
    _card.Aim(_picture.get(), _depth.get());
}

void Renderer::Pipeline::Cover(const Material& material) {
    _coverList.Clear();
    _coverList.DrawUnplaced(_cover, material, 1);
    DrawPass(_coverList, Pass::Interface, {});
}

void Renderer::Pipeline::Cover(const Material& material, const Texture& texture) {
    _card.Aim(&texture, nullptr);
    Cover(material);
}

void Renderer::Pipeline::DrawInterface(const DrawList& list) {
    const int width = _screen.Width(), height = _screen.Height();
    Camera camera;
    camera.position = {width / 2.0f, height / 2.0f, -1};
    camera.orthographicSize = height / 2.0f;
    camera.near = -1000;
    camera.far = 1000;
    const ViewBlock view = Describe(camera, {}, width, height);
    _card.SetView(view);
    _card.AimAtScreen(_screen.Framebuffer(), width, height);
    DrawPass(list, Pass::Interface, view.toPicture);
}

void Renderer::Pipeline::DrawInto(const Texture& texture, const DrawList& list, const Camera& camera,
                                  const Surroundings& surroundings) {
    const ViewBlock view = Describe(camera, surroundings, texture.Width(), texture.Height());
    if (!_sideDepth || _sideDepth->Width() < texture.Width() || _sideDepth->Height() < texture.Height()) {
        _sideDepth = _card.MakeDepth(texture.Width(), texture.Height(), Card::DepthUse::Read);
    }
    _card.SetView(view);
    _card.Aim(&texture, _sideDepth.get());
    _card.Clear(camera.background);
    DrawPass(list, Pass::Opaque, view.toPicture);
    DrawPass(list, Pass::Transparent, view.toPicture);
}

Texture Renderer::Pipeline::Picture() {
    _card.AimAtScreen(_screen.Framebuffer(), _screen.Width(), _screen.Height());
    return _card.ReadPicture(_screen.Width(), _screen.Height());
}

Renderer::Renderer(Screen& screen, std::filesystem::path shaders) : _screen(screen) {
    if (screen.Activate()) _pipeline = std::make_unique<Pipeline>(*this, std::move(shaders));
}

Renderer::~Renderer() { _screen.Activate(); }

bool Renderer::Ready() {
    if (!_pipeline || !_screen.Activate()) return false;
    _pipeline->FreeAbandoned();
    return true;
}

void Renderer::DrawScene(const DrawList& list, const Camera& camera, const Surroundings& surroundings) {
    if (Ready()) _pipeline->DrawScene(list, camera, surroundings);
}

void Renderer::DrawInterface(const DrawList& list) {
    if (Ready()) _pipeline->DrawInterface(list);
}

void Renderer::DrawInto(const Texture& texture, const DrawList& list, const Camera& camera,
                        const Surroundings& surroundings) {
    if (Ready()) _pipeline->DrawInto(texture, list, camera, surroundings);
}

Texture Renderer::Picture() { return Ready() ? _pipeline->Picture() : Texture(_screen.Width(), _screen.Height()); }

std::shared_ptr<const Texture> Renderer::Pipeline::CopyColors() {
    _card.Aim(_picture.get(), nullptr);
    _card.CopyPicture(*_colorsSoFar);
    return _colorsSoFar;
}

std::shared_ptr<const Texture> ScenePicture::Colors() { return _pipeline.CopyColors(); }
std::shared_ptr<const Texture> ScenePicture::Depth() { return _pipeline._depth; }
void ScenePicture::Cover(const Material& material) { _pipeline.Cover(material, *_pipeline._picture); }
void ScenePicture::Cover(const Material& material, const Texture& texture) { _pipeline.Cover(material, texture); }
