#pragma once

#include <optional>
#include <vector>

#include "engine/app/app.h"
#include "engine/object/component.h"
#include "engine/record/record.h"

// Base of adapters that follow the screen's orientation.
class AdaptBehaviour : public Component {
public:
    virtual void OnChange() = 0;  // Called before OnLandscape or OnPortrait.
    virtual void OnLandscape() {}
    virtual void OnPortrait() {}

protected:
    bool IsLandscape() const;

private:
    void Created() override;
    void Destroyed() override;
};

// Tells adapters whether the screen is in landscape or portrait: app.Get<AdaptManager>().
class AdaptManager : public Owner {
public:
    explicit AdaptManager(Scope& app);

    bool IsLandscape() const { return _screen.Width() > _screen.Height(); }

    // Adds an adapter, and tells it the present orientation.
    void Register(AdaptBehaviour& adapter);
    void Remove(AdaptBehaviour& adapter);

private:
    void CheckOrientation();
    void CallFunction(AdaptBehaviour& adapter) const;

    const Screen& _screen;
    bool _currentIsLandscape;
    std::vector<Ref<AdaptBehaviour>> _adaptBases;
};

// An adapter with a configuration for each orientation. If one is missing, that orientation changes nothing.
template <typename Config>
class AdaptBase : public AdaptBehaviour {
public:
    std::optional<Config> LandscapeConfig, PortraitConfig;

    const std::optional<Config>& CurrentConfig() const { return IsLandscape() ? LandscapeConfig : PortraitConfig; }

    void OnChange() override { Apply(CurrentConfig()); }
    void ApplyLandscapeConfig() { Apply(LandscapeConfig); }
    void ApplyPortraitConfig() { Apply(PortraitConfig); }

    void Copy2LandscapeConfig() { CopyInto(LandscapeConfig); }
    void Copy2PortraitConfig() { CopyInto(PortraitConfig); }
    void Reset() {
        Copy2LandscapeConfig();
        Copy2PortraitConfig();
    }

    RECORD(AdaptBase, LandscapeConfig, PortraitConfig)

private:
    virtual void ApplyConfig(const Config& config) = 0;
    virtual void CopyProperty(Config&) const {}

    void Apply(const std::optional<Config>& config) {
        if (config) ApplyConfig(*config);
    }
    void CopyInto(std::optional<Config>& config) const { CopyProperty(config ? *config : config.emplace()); }
};
