/*
 * Ties a particle gun to an object: the gun is built when the component is created, then takes the
 * object's place and advances after the regular updates. A second component turns its object at a
 * steady rate.
 */
#include "view/effects/particle_source.h"

#include "engine/app/app.h"
#include "engine/object/object.h"

void ParticleSource::Created() {
    _clock = &GetScope().Need<FrameClock>();
    _gun.emplace(GetScope(), key);
    if (play_on_start) Play();
    GetScope().Need<EventBus>().Listen<ON_DRAW>(*this, [this](DrawList& list) {
        // An inactive object's effect is not drawn.
        if (GetObject().IsActive()) _gun->Draw(list);
    });
}

void ParticleSource::LateUpdated() {
    _gun->MoveTo(GetObject().ToWorld());
    _gun->Advance(_clock->DeltaTime());
}

void ParticleRotate::Started() { _clock = &GetScope().Need<FrameClock>(); }

void ParticleRotate::Updated() {
    const Quaternion turn = Quaternion::FromEuler(rotateVector * _clock->DeltaTime());
    const Quaternion before = GetObject().Rotation();
    // The order of the product picks the axes: the object's own or the world's. Normalizing keeps
    // rounding errors from piling up over many frames.
    GetObject().SetRotation(Normalized(rotateSpace == Space::Local ? before * turn : turn * before));
}
