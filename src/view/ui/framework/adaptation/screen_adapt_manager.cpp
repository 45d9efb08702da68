/*
 * Tracks the adapters that have started and gives them a layout, once when they join and again
 * whenever the choice flips. The app's record points to the manager, which enters itself there on
 * creation.
 */
#include "view/ui/framework/adaptation/screen_adapt_manager.h"

#include "engine/app/app.h"
#include "engine/object/scenes.h"

namespace {

constexpr float NarrowestMobileRatio = 1.78f;

struct RegisteredScreenAdaptManager {
    Ref<ScreenAdaptManager> manager;
};

}  // namespace

void ScreenAdaptBase::Started() {
    // Must come before Add, which applies a layout at once and could overwrite the values to
    // capture.
    CaptureMobileConfig();
    ScreenAdaptManager::Of(GetScope()).Add(*this);
}

ScreenAdaptManager& ScreenAdaptManager::Of(Scope& scope) {
    const Ref<ScreenAdaptManager> known = scope.Need<App>().Get<RegisteredScreenAdaptManager>().manager;
    return known ? *known : *scope.Need<Scenes>().Root().Add<ScreenAdaptManager>();
}

void ScreenAdaptManager::Add(ScreenAdaptBase& adapter) {
    std::erase_if(_uiList, [](const Ref<ScreenAdaptBase>& known) { return !known; });
    _uiList.emplace_back(adapter);
    Apply(adapter);
}

void ScreenAdaptManager::Remove(ScreenAdaptBase& adapter) { std::erase(_uiList, Ref(adapter)); }

void ScreenAdaptManager::Created() {
    GetScope().Need<App>().Get<RegisteredScreenAdaptManager>().manager = *this;
    CheckUpdate();
}

void ScreenAdaptManager::CheckUpdate() {
    const Screen& screen = GetScope().Need<Screen>();
    // 1920 x 1080 counts as narrow, since 1920 < 1.78 * 1080 = 1922.4.
    const bool isNarrow = float(screen.Width()) < NarrowestMobileRatio * float(screen.Height());
    const bool isPad = !isLockMobileLayout && (isLockPadLayout || isNarrow);
    if (isPad == _isPadLayout) return;
    _isPadLayout = isPad;
    // Loops over a copy, so that an adapter may join or leave while layouts change.
    for (const Ref<ScreenAdaptBase>& adapter : std::vector(_uiList)) {
        if (adapter) Apply(*adapter);
    }
}
