#include "view/effects/animator_helper.h"

#include <algorithm>
#include <array>
#include <cstdlib>
#include <string_view>

#include "engine/base/log.h"
#include "engine/motion/clip.h"
#include "engine/object/object.h"
#include "sim/map/map_algorithms.h"
#include "view/effects/particle_system_manager.h"
#include "view/sound/audio_manager.h"
#include "view/ui/framework/camera/camera_holder.h"

namespace {

constexpr std::array<std::string_view, 8> SoundEffectNames = {"BORN",   "INTERACT", "TALK", "SCREAM",
                                                              "ATTACK", "DIE",      "WALK", "SPELL"};

void PlayNamedSound(AnimatorHelper& helper, const std::string& name) {
    const auto named = std::ranges::find(SoundEffectNames, name);
    if (named == SoundEffectNames.end()) return LogError("A clip asks for {}, which is no kind of sound", name);
    helper.PlaySound(SoundEffectKey(named - SoundEffectNames.begin()));
}

struct ClipEventMethod {
    std::string_view name;
    void (*call)(AnimatorHelper& helper, const std::string& argument);
};
constexpr ClipEventMethod ClipEventMethods[] = {
    {"PlaySound", PlayNamedSound},
    {"PlayParticle", [](auto& helper, auto& index) { helper.PlayParticle(std::atoi(index.c_str())); }},
    {"StopParticle", [](auto& helper, auto& index) { helper.StopParticle(std::atoi(index.c_str())); }},
    {"PlayParticleByData", [](auto& helper, auto& index) { helper.PlayParticleByData(std::atoi(index.c_str())); }},
    {"OnClipStartPlay", [](auto& helper, auto& clip) { helper.OnClipStartPlay(clip); }},
    {"OnClipPlayFinished", [](auto& helper, auto& clip) { helper.OnClipPlayFinished(clip); }},
    {"CameraShake", [](auto& helper, auto& value) { helper.CameraShake(std::strtof(value.c_str(), nullptr)); }},
    {"Destroy", [](auto& helper, auto&) { helper.DestroyModel(); }},
    {"DestroySelf", [](auto& helper, auto&) { helper.DestroySelf(); }},
};

}  // namespace

void AnimatorHelper::Created() {
    for (const auto& [key, sounds] : audioClips) {
        if (!_audioClipDic.emplace(key, sounds).second)
            LogError("重复的soundEffectKey： {}", SoundEffectNames.at(size_t(key)));
    }
}

void AnimatorHelper::OnClipEvent(const ClipEvent& event) {
    const auto* method = std::ranges::find(ClipEventMethods, event.method, &ClipEventMethod::name);
    if (method == std::end(ClipEventMethods)) return LogError("A clip calls {}, which does not exist", event.method);
    method->call(*this, event.argument);
}

void AnimatorHelper::PlaySound(SoundEffectKey key) {
    const auto found = _audioClipDic.find(key);
    if (found == _audioClipDic.end() || found->second.empty())
        return LogError("尝试播放未配置的sound effect=> key: {}", SoundEffectNames.at(size_t(key)));
    const std::vector<std::string>& sounds = found->second;
    const int drawn = GetScope().Need<Random>().Int(0, int(sounds.size()));
    GetScope().Need<AudioManager>().Play(sounds[size_t(drawn)], GetObject().Position());
}

Ref<ParticleSource> AnimatorHelper::ParticleAt(int index) const {
    return size_t(index) < particles.size() ? particles[size_t(index)] : Ref<ParticleSource>();
}

void AnimatorHelper::PlayParticle(int index) {
    if (const Ref<ParticleSource> source = ParticleAt(index)) source->Play();
}

void AnimatorHelper::StopParticle(int index) {
    if (const Ref<ParticleSource> source = ParticleAt(index)) source->Stop();
}

void AnimatorHelper::PlayParticleByData(int dataIndex) {
    if (size_t(dataIndex) >= particleDatas.size()) return;
    const auto& [key, position, rotation, scale] = particleDatas[size_t(dataIndex)];
    if (key.empty()) return;
    const Object& model = GetObject();
    const Vector3 size = model.Scale();
    const Matrix4 place =
        Matrix4::Placed(model.ToWorld().Point(position), Quaternion::FromEuler(model.Rotation().Euler() + rotation),
                        {scale.x * size.x, scale.y * size.y, scale.z * size.z});
    const TileIndex tile = MapAlgorithms::GetTileIndexByPosition(model.Position());
    GetScope().Need<ParticleSystemManager>().AddPlayParticleCommand(tile, key, place);
}

void AnimatorHelper::OnClipStartPlay(const std::string& clipName) {
    if (on_clip_start) on_clip_start(clipName);
}

void AnimatorHelper::OnClipPlayFinished(const std::string& clipName) {
    if (on_clip_finished) on_clip_finished(clipName);
}

void AnimatorHelper::CameraShake(float value) {
    if (auto* camera = GetScope().Find<CameraHolder>()) camera->AddCameraShake(GetObject().Position(), value);
}

void AnimatorHelper::DestroyModel() {
    const Ref<Object> above = GetObject().Parent();
    above && above->Parent() ? above->Destroy() : DestroySelf();
}

void AnimatorHelper::DestroySelf() { GetObject().Destroy(); }
