#include "view/building/town_start.h"

#include "sim/core/game_timer.h"
#include "sim/map/map_controller.h"
#include "sim/match/match_view.h"
#include "view/effects/particle_system_manager.h"
#include "view/sound/audio_manager.h"

TownStart::TownStart(Scope& scene)
    : _timer(scene.Need<MatchView>().Read<GameTimer>()),
      _particles(scene.Need<ParticleSystemManager>()),
      _headquarter(
          MapAlgorithms::GetTilePositionByTileIndex(scene.Need<MatchView>().Read<MapController>().GetMapCenter())) {}

void TownStart::Started() {
    if (!_timer.TimeFreeze()) DestroyNow();
}

void TownStart::Updated() {
    if (_timer.TimeFreeze()) return;
    _particles.PlayParticleByKey("vfx_game_start", 0, Matrix4::Placed(_headquarter + Vector3{0, 0.1f, 0}));
    GetScope().Need<AudioManager>().Play("sfx_game_start_drum_heavy");
    DestroyNow();
}
