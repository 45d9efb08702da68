#include "view/ui/framework/adaptation/adapt_manager.h"

#include <algorithm>
#include <typeinfo>

#include "engine/base/guarded.h"

bool AdaptBehaviour::IsLandscape() const { return GetScope().Need<App>().Get<AdaptManager>().IsLandscape(); }

void AdaptBehaviour::Created() { GetScope().Need<App>().Get<AdaptManager>().Register(*this); }

void AdaptBehaviour::Destroyed() { GetScope().Need<AdaptManager>().Remove(*this); }

AdaptManager::AdaptManager(Scope& app) : _screen(app.Need<Screen>()), _currentIsLandscape(IsLandscape()) {
    app.Need<EventBus>().Listen<ON_INPUT>(*this, [this](const Input&) { CheckOrientation(); });
}

void AdaptManager::Register(AdaptBehaviour& adapter) {
    if (std::ranges::count(_adaptBases, Ref(adapter)) > 0) return;
    _adaptBases.emplace_back(adapter);
    CallFunction(adapter);
}

void AdaptManager::Remove(AdaptBehaviour& adapter) { std::erase(_adaptBases, Ref(adapter)); }

void AdaptManager::CheckOrientation() {
    if (IsLandscape() == _currentIsLandscape) return;
    _currentIsLandscape = IsLandscape();
    for (const Ref<AdaptBehaviour>& adapter : std::vector(_adaptBases)) {  // An adapter may create or destroy others.
        if (adapter) CallFunction(*adapter);
    }
}

void AdaptManager::CallFunction(AdaptBehaviour& adapter) const {
    Guarded(typeid(adapter), [&] {
        adapter.OnChange();
        _currentIsLandscape ? adapter.OnLandscape() : adapter.OnPortrait();
    });
}
