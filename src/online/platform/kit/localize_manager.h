#pragma once

#include <string>

class Device;
class Scope;

// The few texts of the consent flow, which runs before the game's own are loaded. They follow the device's language.
// New code asks the game's Localization (sim/data/localization.h).
class LocalizeManager {
public:
    static constexpr const char* DefaultLanguage = "en";

    explicit LocalizeManager(Scope& app);

    // Empty, and an error in the log, for an unknown id. One that ends in a colon is followed by an error's code.
    std::string GetLocalTextById(int id) const;

    std::string GetGameLanguage() const;
    std::string GetLocalArea() const;

private:
    const Device& _device;
};
