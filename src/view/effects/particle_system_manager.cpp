/*
 * Keeps a growing list of particle guns for each effect key and reuses them. Requests either wait
 * in one of two queues, which Updated empties a little each frame, or go straight to a numbered or
 * idle gun. The longer a queue, the more of it is played in one frame. While the match catches up,
 * new requests are dropped and the queues drain unseen.
 */
#include "view/effects/particle_system_manager.h"

#include <algorithm>

#include "engine/app/app.h"
#include "sim/commands/frame_sync_service.h"
#include "sim/match/match_view.h"

ParticleSystemManager::ParticleSystemManager(Scope& scene)
    : _clock(scene.Need<FrameClock>()), _frames(scene.Need<MatchView>().Read<FrameSyncService>()) {}

void ParticleSystemManager::Started() {
    GetScope().Need<EventBus>().Listen<ON_DRAW>(*this, [this](DrawList& list) { Draw(list); });
}

bool ParticleSystemManager::IsCatchingUp() const { return _frames.IsCatchingFrame(); }

// Makes the entry on first use. References into a std::map stay valid when other keys are added,
// so callers may hold on to the result.
ParticleSystemManager::Effect& ParticleSystemManager::Find(std::string_view key) {
    const auto known = _effects.find(key);
    if (known != _effects.end()) return known->second;
    return _effects.emplace(key, Effect{.key = std::string(key)}).first->second;
}

void ParticleSystemManager::AddPlayParticleCommand(std::string_view key, int maximumGuns, const Matrix4& place) {
    if (IsCatchingUp()) return;
    Effect& effect = Find(key);
    // Counts five waiting places as one gun. With maximumGuns 8, random drops begin at 8 * 3 / 4 =
    // 6, that is 30 waiting, and from 40 on everything is dropped.
    const int fullness = int(effect.waiting.size()) / 5;
    const bool isNearlyFull = fullness >= maximumGuns * 3 / 4;
    if (fullness >= maximumGuns || (isNearlyFull && _random.Int(0, 2) == 0)) return;
    effect.waiting.push_back(place);
}

void ParticleSystemManager::AddPlayParticleCommand(TileIndex tile, std::string_view key, const Matrix4& place) {
    if (IsCatchingUp()) return;
    std::vector<TileCommand>& tiles = Find(key).tiles;
    const auto waiting = std::ranges::find(tiles, tile, &TileCommand::tile);
    if (waiting == tiles.end()) {
        tiles.push_back({tile, place});
    } else {
        waiting->place = place;
    }
}

void ParticleSystemManager::PlayParticleByKey(std::string_view key, int gun, const Matrix4& place) {
    if (!IsCatchingUp()) Play(Find(key), gun, place);
}

void ParticleSystemManager::PlayFromFreeGun(std::string_view key, int maximumGuns, const Matrix4& place) {
    if (IsCatchingUp()) return;
    Effect& effect = Find(key);
    // If no gun is idle, this is the size of the list, and Play adds a gun with that number. With
    // 3 busy guns and a maximum of 4, gun 3 is made.
    const int gun = int(std::ranges::find(effect.guns, false, &ParticleGun::IsGiving) - effect.guns.begin());
    if (gun < maximumGuns) Play(effect, gun, place);
}

void ParticleSystemManager::Play(Effect& effect, int gun, const Matrix4& place) {
    while (effect.guns.size() <= size_t(gun)) effect.guns.emplace_back(GetScope(), effect.key);
    effect.guns[size_t(gun)].MoveTo(place);
    effect.guns[size_t(gun)].Play();
}

void ParticleSystemManager::Updated() {
    const float seconds = _clock.DeltaTime();
    for (auto& [key, effect] : _effects) {
        // New effects start before the guns advance, so they already get this frame's time.
        PlayWaiting(effect);
        for (ParticleGun& gun : effect.guns) gun.Advance(seconds);
    }
}

void ParticleSystemManager::PlayWaiting(Effect& effect) {
    if (effect.waiting.empty() && effect.tiles.empty()) return;
    const bool isSeen = !IsCatchingUp();
    // One gun for each full 30 tiles and one more: 65 tiles play 3 this frame. This is never more
    // than the number of tiles, so the loop can't run out of them.
    const int tileCount = effect.tiles.empty() ? 0 : int(effect.tiles.size()) / 30 + 1;
    for (int gun = 0; gun < tileCount; ++gun) {
        TileCommand& drawn = effect.tiles[size_t(_random.Int(0, int(effect.tiles.size())))];
        if (isSeen) Play(effect, gun, drawn.place);
        // The last entry fills the gap, which spares shifting the rest. It overwrites the drawn
        // one, so Play has to come before it.
        drawn = effect.tiles.back();
        effect.tiles.pop_back();
    }
    // The same with steps of 5, but the oldest goes first: 12 waiting places play 3.
    const int waitingCount = effect.waiting.empty() ? 0 : int(effect.waiting.size()) / 5 + 1;
    for (int gun = 0; gun < waitingCount; ++gun) {
        if (isSeen) Play(effect, gun, effect.waiting.front());
        effect.waiting.pop_front();
    }
}

void ParticleSystemManager::Draw(DrawList& list) const {
    for (const auto& [key, effect] : _effects) {
        for (const ParticleGun& gun : effect.guns) gun.Draw(list);
    }
}
