#pragma once

#include <optional>

#include "engine/object/component.h"

class AudioManager;
class DayAndNight;
class MatchView;
struct BuildingArg;
struct BuildingConfig;

// Plays a match's music and voices, and the sounds of buildings and surroundings.
class MatchSounds : public Component {
public:
    explicit MatchSounds(Scope& scene);

private:
    void Created() override;
    void Updated() override;
    void Destroyed() override;

    const BuildingConfig& ConfigOf(const BuildingArg& building) const;
    void PlayBuilding(const BuildingArg& building);

    const MatchView& _match;
    const DayAndNight& _day;
    AudioManager& _audio;
    std::optional<bool> _isNight;
};
