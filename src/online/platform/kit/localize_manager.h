#pragma once

#include <string>

class Device;
class Scope;

// Texts for messages that can appear while the privacy policy is loaded. New code uses the game's Localization.
class LocalizeManager {
public:
    static constexpr const char* DefaultLanguage = "en";

    explicit LocalizeManager(Scope& app);

    // Returns an empty text for an unknown id.
    std::string GetLocalTextById(int id) const;

    std::string GetGameLanguage() const;
    std::string GetLocalArea() const;

private:
    const Device& _device;
};
