/*
 * Sets up the sound of an app. StartSound sets the volumes of the mixer groups, then creates the
 * AudioManager and lends it to the app, which must happen before the manager is looked up. After
 * that, interface feedback plays its keys through the manager, and the listener's volume follows a
 * user setting.
 */
#include "view/sound/sound_start.h"

#include "engine/object/scenes.h"
#include "engine/sound/audio_listener_util.h"
#include "engine/sound/audio_mixer.h"
#include "engine/template/register_all.h"
#include "engine/ui/controls/ui_feedback.h"
#include "view/settings/settings_util.h"
#include "view/sound/audio_manager.h"
#include "view/sound/button_sound_player.h"
#include "view/sound/sound_players.h"

namespace {

// How each folder of sounds is played. Sounds of the interface have priority over those of the town.
constexpr FolderProperties FolderPropertiesList[] = {
    {"Music", AudioType::Bgm, "Music", 0, 2},
    {"Environment", AudioType::Environment, "Ambience", 0, 3},
    {"Weather", AudioType::Clip2D, "Ambience", 0},
    {"Fanfares", AudioType::Clip2D, "Interface", 4, 0.2f},
    {"UI", AudioType::Clip2D, "Interface", 3},
    {"Counters", AudioType::Clip2D, "Interface", 2, 0.05f, PitchType::Incremental},
    {"Buildings", AudioType::Clip3D, "World", 1},
    {"Battle", AudioType::Clip3D, "World", 0, 0.05f, PitchType::Random, true},
};

// Balances the kinds of sounds against each other.
constexpr std::pair<const char*, float> MixerGroupVolumes[] = {
    {"Music", 0.8f}, {"Ambience", 0.25f}, {"Interface", 1}, {"World", 0.9f}};

// The switch acts on the listener's volume and leaves that of the Music group alone. The lambda
// holds references, so the settings and the listener must live as long as the subscription.
void FollowSoundSwitch(const AudioManager& audio, SettingsUtil& settings, AudioListener& ears) {
    const auto apply = [&] { ears.volume = settings.GetUserSettings().MusicOn ? 1 : 0; };
    settings.GameSettingsChangedAction.Listen(audio, apply);
    // The subscription only reacts to changes, so the current setting is applied once here.
    apply();
}

}  // namespace

void StartSound(Scope& app) {
    // The names must match the MixerGroup texts of the folders above. A group without a row keeps
    // the volume it has in the mixer.
    for (const auto& [group, volume] : MixerGroupVolumes) app.Need<AudioMixer>().Group(group).volume = volume;
    app.Lend(*app.Need<Scenes>().KeptRoot().AddChild("AudioManager")->Add<AudioManager>(app, FolderPropertiesList));
    auto& audio = app.Need<AudioManager>();
    // No position is passed, so even a Clip3D plays like a Clip2D here.
    app.Need<UiFeedback>().sound.Listen(audio, [&audio](const std::string& key) { audio.Play(key); });
    FollowSoundSwitch(audio, app.Get<SettingsUtil>(), app.Need<AudioListener>());

    RegisterAll<BornSoundPlayer, ButtonSoundPlayer, LoopSoundPlayer, ParticleAudioClips>(app.Get<ComponentTypes>(),
                                                                                         app.Get<Handlers>());
}
