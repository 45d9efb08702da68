#pragma once

#include <deque>
#include <map>

#include "engine/object/component.h"
#include "sim/math/vectord.h"
#include "view/effects/particle_gun.h"

class FrameClock;
class FrameSyncService;

// Plays the particle effects of a match by their keys. Sources are kept and played again. Where many effects come at
// once, some wait a few frames, or are left out. All that is asked for while the match catches up is left out.
class ParticleSystemManager : public Component {
public:
    explicit ParticleSystemManager(Scope& scene);

    // Waits behind others of its key. The more wait, up to five for each of `maximumGuns` sources, the fewer come in.
    void AddPlayParticleCommand(std::string_view key, int maximumGuns, const Matrix4& place);

    // For what a tile gives off again and again: its latest command replaces one that still waits.
    void AddPlayParticleCommand(TileIndex tile, std::string_view key, const Matrix4& place);

    // At once, from that source. One that is still giving off particles moves and goes on.
    void PlayParticleByKey(std::string_view key, int gun, const Matrix4& place);

    // At once, from the first idle source among `maximumGuns`. Left out when all are busy.
    void PlayFromFreeGun(std::string_view key, int maximumGuns, const Matrix4& place);

private:
    struct TileCommand {
        TileIndex tile;
        Matrix4 place;
    };
    struct Effect {
        std::string key;
        std::vector<ParticleGun> guns;
        std::deque<Matrix4> waiting;
        std::vector<TileCommand> tiles;
    };

    void Started() override;
    void Updated() override;
    void Draw(DrawList& list) const;

    bool IsCatchingUp() const;
    Effect& Find(std::string_view key);
    void Play(Effect& effect, int gun, const Matrix4& place);
    void PlayWaiting(Effect& effect);

    const FrameClock& _clock;
    const FrameSyncService& _frames;
    Random _random;
    std::map<std::string, Effect, std::less<>> _effects;
};
