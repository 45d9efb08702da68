#pragma once

#include <array>

#include "engine/draw/shader_values.h"
#include "engine/draw/texture.h"
#include "engine/motion/tweens.h"
#include "engine/object/component.h"
#include "sim/data/rows/map_rows.h"
#include "view/map/day_phase.h"
#include "view/map/light_rotation.h"

class EventBus;
class FrameClock;
class GameTimer;
class Renderer;
struct Camera;
struct LandMaterials;
struct MapGrid;
struct Surroundings;

// Lights the match by time of day and season: scene.Need<DayAndNight>().
class DayAndNight : public Component {
public:
    explicit DayAndNight(Scope& scene);

    bool IsNight() const { return _phase.IsNight(); }

    // Sets the strength of the colour grading, from 0 to 1.
    void SetGradeWeight(float weight);

private:
    using Look = EnvironmentArgConfig;

    void Started() override;
    void Updated() override;
    void Destroyed() override;

    void ListenToScene(EventBus& events);
    void ColorGround();
    void ColorGround(ValueName season, std::span<const Color> byProductivity);
    int MatchSeconds() const;
    int FindLook() const;
    void BeginChange();
    void EndChange();
    void Show(float part);
    void ShowLight(float part);
    void ShowGrade() const;
    void ShowLand(float part);
    void ShowGrass(float part);
    void ResetLight();

    template <typename T>
    T Mixed(T Look::*value, float part) const {
        return Lerp(_looks[size_t(_from)]->*value, _looks[size_t(_to)]->*value, part);
    }

    const MapGrid& _grid;
    const GameTimer& _timer;
    const FrameClock& _clock;
    const double _start;  // The shaders' time counts from here, so that a float stays exact enough for it.
    Tweens& _tweens;
    Renderer& _renderer;
    Camera& _camera;
    Surroundings& _around;
    LandMaterials& _land;

    const EnvironmentConfig* _environment = nullptr;
    std::span<const int> _lengths;
    std::array<const Look*, 4> _looks = {};                    // Season 0 by day, by night; season 1 by day, by night.
    std::array<std::shared_ptr<const Texture>, 4> _spectrums;  // One for each look.

    DayPhase _phase;
    int _from = 0, _to = 0;  // Indexes into _looks. The light changes from `_from` to `_to`.
    Tween _change;
    LightRotation _swing;
    Quaternion _sunBefore;  // The sun's rotation when the change began.
    float _gradeWeight = 1, _gradeContribution = 1;
    bool _disableLight = false;  // After a reset, the light and the grass no longer follow the day.
};
