#pragma once

#include <string>

class Device;
class Scope;

// The texts of the error messages while the player is asked for his consent. New code uses the game's Localization
// (sim/data/localization.h).
class LocalizeManager {
public:
    static constexpr const char* DefaultLanguage = "en";

    explicit LocalizeManager(Scope& app);

    // Logs an error and returns "" for an unknown id. The caller adds an error code after a text that ends in a colon.
    std::string GetLocalTextById(int id) const;

    std::string GetGameLanguage() const;
    std::string GetLocalArea() const;

private:
    const Device& _device;
};
