#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "online/platform/kit/err.h"

class Scope;

enum class LocalizationUpdateMode { None, Replace, Merge, AddNew };

class ILocalization {
public:
    virtual ~ILocalization() = default;

    // `language` may be empty.
    virtual std::string GetNetLocalization(std::string_view key, std::string_view language,
                                           std::string_view defaultStr) const = 0;
    virtual std::string GetErrorCodeLocalization(Err err, std::string_view defaultStr) const = 0;
    virtual bool Import_CSV(std::string_view content, LocalizationUpdateMode mode) = 0;
};

// Texts by key. New code uses the game's Localization.
class NetLocalization : public ILocalization {
public:
    explicit NetLocalization(Scope& app) : _app(app) {}

    void Inject(std::shared_ptr<ILocalization> texts) { _injected = std::move(texts); }

    std::string GetNetLocalization(std::string_view key, std::string_view defaultStr) const {
        return GetNetLocalization(key, "", defaultStr);
    }
    std::string GetNetLocalization(std::string_view key, std::string_view language,
                                   std::string_view defaultStr) const override;
    std::string GetErrorCodeLocalization(Err err, std::string_view defaultStr) const override;
    bool Import_CSV(std::string_view content, LocalizationUpdateMode mode) override;

    // Replaces {0} to {9} with the arguments.
    std::string Format(std::string_view key, std::string_view defaultStr,
                       const std::vector<std::string>& arguments) const;

private:
    std::string Translated(std::string_view text, const std::vector<std::string>& arguments = {}) const;

    const Scope& _app;
    std::shared_ptr<ILocalization> _injected;
};
