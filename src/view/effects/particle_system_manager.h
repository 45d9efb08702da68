#pragma once

#include <deque>
#include <map>

#include "engine/object/component.h"
#include "sim/math/vectord.h"
#include "view/effects/particle_gun.h"

class FrameClock;
class FrameSyncService;

// Plays a match's particle effects. Drops some when too many come at once, and all while the match catches up.
class ParticleSystemManager : public Component {
public:
    explicit ParticleSystemManager(Scope& scene);

    // Queues the effect. May drop it if many effects of its key already wait.
    void AddPlayParticleCommand(std::string_view key, int maximumGuns, const Matrix4& place);

    // Queues the effect for a tile. Replaces the tile's last effect of this key if it still waits.
    void AddPlayParticleCommand(TileIndex tile, std::string_view key, const Matrix4& place);

    // Plays the effect at once, from source number `gun`. A source that is still emitting moves to `place`.
    void PlayParticleByKey(std::string_view key, int gun, const Matrix4& place);

    // Plays the effect at once, from the first idle one of `maximumGuns` sources. Drops it if all are busy.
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
