#include "engine/screen/renderer.h"

#include <algorithm>
#include <cmath>
#include <ctime>
#include <utility>

#include "engine/screen/gpu.h"

namespace {

// Converts sRGB to linear light with a gamma of 2, which a square root in the shaders inverts.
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

// How long the machine has slept since its start.
double SecondsAsleep() {
    const auto secondsOf = [](clockid_t clock) {
        timespec time = {};
        clock_gettime(clock, &time);
        return double(time.tv_sec) + double(time.tv_nsec) / 1e9;
    };
    return secondsOf(CLOCK_BOOTTIME) - secondsOf(CLOCK_MONOTONIC);
}

}  // namespace

Renderer::Renderer(Screen& screen, std::filesystem::path shaders)
    : _screen(screen), _secondsAsleep(SecondsAsleep()), _cover(Mesh::WholePicture()) {
    if (screen.Activate()) _gpu = std::make_unique<Gpu>(std::move(shaders));
}

Renderer::~Renderer() { _screen.Activate(); }  // _gpu needs the context to free its objects.

bool Renderer::CanDraw() {
    if (!isOn || !_gpu || !_screen.Activate()) return false;
    const double asleepBefore = std::exchange(_secondsAsleep, SecondsAsleep());
    if (_secondsAsleep > asleepBefore + 0.1) UploadAgain();
    _gpu->multisampling = multisampling;
    _gpu->hdr = false;
    _gpu->BeginFrame();
    return true;
}

void Renderer::UploadAgain() {
    if (_gpu) _gpu->UploadAgain();
}

bool Renderer::IsSoftware() const { return _gpu && _gpu->IsSoftware(); }
std::string Renderer::GpuName() const { return _gpu ? _gpu->Name() : ""; }

void Renderer::PreparePicture() {
    const auto scaled = [&](int size) { return std::max(1, int(float(size) * renderScale)); };
    PictureFormat format = pictureFormat.value_or(PictureFormat{scaled(_screen.Width()), scaled(_screen.Height())});
    _gpu->hdr = format.hdr = format.hdr && _gpu->CanTargetFloats();
    if (_picture && format == _format) return;
    _format = format;
    const TextureOptions options = {.filter = format.filter, .precise = format.hdr};
    _picture = std::make_shared<const Texture>(format.width, format.height, options);
    _depth = _gpu->MakeDepthTexture(format.width, format.height, Gpu::DepthUse::Read);
}

void Renderer::DrawScene(const DrawList& list, const Camera& camera, const Surroundings& surroundings) {
    if (!CanDraw()) return;
    _triangleCount = 0;
    if (list.IsEmpty()) {
        _gpu->TargetScreen(_screen.Framebuffer(), _screen.Width(), _screen.Height());
        return _gpu->Clear(camera.background);
    }
    PreparePicture();
    const int width = _format.width, height = _format.height;

    ViewBlock view = Describe(camera, surroundings, width, height);
    DrawShadows(list, camera, surroundings, view);
    SetView(view);
    DrawNormals(list, view.toPicture);
    // Uses the renderbuffers only if needed: copying them makes a software renderer wait.
    const auto isWanted = [](const RenderFeature& feature) { return feature.WorksFor(GameCamera); };
    const bool needsRenderbuffers = multisampling || std::ranges::any_of(features, isWanted);
    needsRenderbuffers ? _gpu->TargetRenderbuffers(width, height) : _gpu->TargetTexture(*_picture, _depth.get());
    _gpu->Clear(camera.background);
    DrawPass(list, Pass::Opaque, view.toPicture);
    RunFeatures(RenderFeature::AfterSolid, GameCamera, {*this, camera, _picture, _depth, _normals});
    DrawPass(list, Pass::Transparent, view.toPicture);
    RunFeatures(RenderFeature::AfterAll, GameCamera, {*this, camera, _picture, _depth, _normals});
    if (needsRenderbuffers) _gpu->Resolve(*_picture);

    _gpu->TargetScreen(_screen.Framebuffer(), _screen.Width(), _screen.Height());
    finish.Set("_Picture", _picture);
    Cover(finish);
}

void Renderer::DrawShadows(const DrawList& list, const Camera& camera, const Surroundings& surroundings,
                           ViewBlock& view) {
    const bool wanted = shadowDistance > 0 && surroundings.shadowStrength > 0;
    const int size = wanted ? shadowMapSize : 1;  // Without shadows, a tiny map frees the memory.
    if (!_shadowMap || _shadowMap->Width() != size) {
        _shadowMap = _gpu->MakeDepthTexture(size, size, Gpu::DepthUse::ShadowMap);
        _shadowView.reset();
    }
    _gpu->SetShadowMap(*_shadowMap);
    if (!wanted) return;

    const float aspect = view.pictureSize.x / view.pictureSize.y;
    const ShadowView wantedView = FindShadowView(camera, aspect, surroundings, shadowDistance, size);
    _keptShadows = CanKeepShadows(wantedView);
    if (!_keptShadows) _shadowView = wantedView;
    view.toShadowMap = _shadowView->toMap;
    view.shadows = {surroundings.shadowStrength, _shadowView->pixelSize, 1.0f / size, 0};
    if (_keptShadows) return;

    ViewBlock fromSun = view;
    fromSun.toPicture = view.toShadowMap;
    _gpu->SetView(fromSun);
    _gpu->TargetTexture(*_shadowMap);
    _gpu->Clear({});
    DrawPass(list, Pass::Shadow, view.toPicture, _shadowView->fall);
}

// Whether a software renderer can use the last shadow map again. Each map lasts two frames at most.
bool Renderer::CanKeepShadows(const ShadowView& wanted) {
    return IsSoftware() && !_keptShadows && _shadowView && _shadowView->Covers(wanted);
}

// Sets the view for all shaders. They skip the work for shadows if "ShadowStrength" is zero.
void Renderer::SetView(const ViewBlock& view) {
    _gpu->SetView(view);
    globals.Set("ShadowStrength", view.shadows.x);
}

void Renderer::DrawNormals(const DrawList& list, const Matrix4& toPicture) {
    const bool wanted = std::ranges::any_of(features, [](const RenderFeature& feature) {
        return feature.WorksFor(GameCamera) && (feature.inputs & NormalsInput) != 0;
    });
    if (!wanted) return _normals.reset();
    if (!_normals || _normals->Width() != _format.width || _normals->Height() != _format.height)
        _normals = std::make_shared<const Texture>(_format.width, _format.height);
    _gpu->TargetTexture(*_normals, _depth.get());
    _gpu->Clear({0, 0, 0, 0});
    DrawPass(list, Pass::Normals, toPicture);
}

void Renderer::DrawPass(const DrawList& list, Pass pass, const Matrix4& toPicture, ShadowFall shadows) {
    _batches.Build(list, pass, toPicture, shadows);
    for (const Batch& batch : _batches.Batches()) _triangleCount += batch.count * batch.mesh->Data().indices.size() / 3;
    _gpu->Draw(_batches, pass, globals);
}

void Renderer::RunFeatures(RenderFeature::Stage stage, CameraType type, ScenePicture picture) {
    for (const RenderFeature& feature : features) {
        if (feature.WorksFor(type) && feature.stage == stage) feature.draw(picture);
    }
}

void Renderer::Cover(const Material& material) {
    _coverList.Clear();
    _coverList.DrawUnplaced(_cover, material, 1);
    DrawPass(_coverList, Pass::Cover, {});
}

void Renderer::DrawInterface(const QuadList& list) {
    if (list.quads.empty() || !CanDraw()) return;
    _gpu->SetView({.pictureSize = SizeOf(_screen.Width(), _screen.Height())});
    _gpu->TargetScreen(_screen.Framebuffer(), _screen.Width(), _screen.Height());
    _gpu->Draw(list);
}

void Renderer::DrawInto(const Texture& texture, const DrawList& list, const Camera& camera,
                        const Surroundings& surroundings, Ground ground) {
    if (!CanDraw()) return;
    const ViewBlock view = Describe(camera, surroundings, texture.Width(), texture.Height());
    SetView(view);
    _gpu->TargetRenderbuffers(texture.Width(), texture.Height());
    ground == Ground::Background ? _gpu->Clear(camera.background) : _gpu->ClearDepth();
    const std::shared_ptr<const Texture> colors(std::shared_ptr<void>(), &texture);  // The caller owns the texture.
    DrawPass(list, Pass::Opaque, view.toPicture);
    RunFeatures(RenderFeature::AfterSolid, PreviewCamera, {*this, camera, colors});
    DrawPass(list, Pass::Transparent, view.toPicture);
    RunFeatures(RenderFeature::AfterAll, PreviewCamera, {*this, camera, colors});
    _gpu->Resolve(texture);
}

Texture Renderer::Picture() {
    if (!CanDraw()) return Texture(_screen.Width(), _screen.Height());
    _gpu->TargetScreen(_screen.Framebuffer(), _screen.Width(), _screen.Height());
    return _gpu->ReadPixels(_screen.Width(), _screen.Height());
}

Texture Renderer::PictureIn(const Texture& texture) {
    if (!CanDraw()) return Texture(texture.Width(), texture.Height());
    _gpu->TargetTexture(texture);
    return _gpu->ReadPixels(texture.Width(), texture.Height());
}

ScenePicture::ScenePicture(Renderer& renderer, const Camera& takenBy, std::shared_ptr<const Texture> colors,
                           std::shared_ptr<const Texture> depth, std::shared_ptr<const Texture> normals)
    : camera(takenBy),
      width(colors->Width()),
      height(colors->Height()),
      _renderer(renderer),
      _colors(std::move(colors)),
      _depth(std::move(depth)),
      _normals(std::move(normals)) {}

std::shared_ptr<const Texture> ScenePicture::Colors() {
    _renderer._gpu->Resolve(*_colors);
    return _colors;
}

std::shared_ptr<const Texture> ScenePicture::Depth() {
    if (!_depth) _depth = _renderer._gpu->MakeDepthTexture(width, height, Gpu::DepthUse::Read);
    if (!std::exchange(_hasDepth, true)) _renderer._gpu->Resolve(*_depth);
    return _depth;
}

void ScenePicture::Cover(const Material& material) { _renderer.Cover(material); }

void ScenePicture::Cover(const Material& material, const Texture& texture) {
    _renderer._gpu->TargetTexture(texture);
    _renderer.Cover(material);
    _renderer._gpu->TargetRenderbuffers(width, height);
}
