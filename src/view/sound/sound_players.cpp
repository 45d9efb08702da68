/*
 * Starts a loop at the object's position, and stops it when the object is destroyed.
 */
#include "view/sound/sound_players.h"

void LoopSoundPlayer::Started() {
    _audio = GetScope().Need<AudioManager>();
    _playingId = _audio->PlayLoop(Key, FadeInTime, FadeOutTime, GetObject().Position());
}

void LoopSoundPlayer::Destroyed() {
    if (_audio) _audio->StopLooping(_playingId);
}
