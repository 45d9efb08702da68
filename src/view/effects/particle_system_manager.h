#pragma once

#include <deque>
#include <map>

#include "engine/object/component.h"
#include "sim/math/vectord.h"
#include "view/effects/particle_gun.h"

class FrameClock;
class FrameSyncService;

// Plays the particle effects of a match by their keys. When many effects come at once, some wait a few frames or are
// dropped. While the match catches up, all are dropped.
class ParticleSystemManager : public Component {
public:
    explicit ParticleSystemManager(Scope& scene);

    // Queues an effect behind others of its key. The queue holds five for each of `maximumGuns`. When it is nearly
    // full, it drops half of the new effects at random.
    void AddPlayParticleCommand(std::string_view key, int maximumGuns, const Matrix4& place);

    // Queues an effect that a tile plays repeatedly. If the tile's last effect still waits in the queue, replaces it.
    void AddPlayParticleCommand(TileIndex tile, std::string_view key, const Matrix4& place);

    // Plays at once from source number `gun`. If that source still emits particles, it moves to `place` and goes on.
    void PlayParticleByKey(std::string_view key, int gun, const Matrix4& place);

    // Plays at once, from the first idle source among `maximumGuns`. Dropped if all are busy.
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
