#pragma once

#include <optional>

#include "engine/object/component.h"
#include "engine/record/record.h"

class FrameClock;

// The root component of every weather's template. Presence() is the weather's strength.
class WeatherBase : public Component {
public:
    static constexpr float FadeSeconds = 4;

    int WeatherIndex = 0;  // Its place in the schedule.
    RECORD(WeatherBase, WeatherIndex)

    // The weather that a part belongs to. Throws AbsentError if there is none.
    static const WeatherBase& Above(const Component& part);

    float Presence() const;  // The weather's strength, from 0 to 1.

    // Lets the weather fade, and then destroys its object.
    void End();

private:
    void Created() override;

    const FrameClock* _clock = nullptr;
    double _began = 0;
    std::optional<double> _ended;
};
