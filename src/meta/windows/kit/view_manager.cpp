#include "meta/windows/kit/view_manager.h"

#include <algorithm>

#include "engine/base/guarded.h"

namespace {

bool TakesNavigation(ScreenBase& view, NavigationEvent event) {
    if (auto* listener = dynamic_cast<NavigationListener*>(&view)) {
        bool taken = false;
        return Guarded(typeid(view), [&] { taken = listener->OnEvent(event); }) && taken;
    }
    if (event == NavigationEvent::Back) view.Close();
    return true;
}

}  // namespace

void ViewManager::AddPersistView(ScreenBase& view) {
    if (!ExistPersistView(view)) _persistViews.emplace_back(view);
}

void ViewManager::RemovePersistView(const ScreenBase& view) {
    std::erase_if(_persistViews, [&](const Ref<ScreenBase>& known) { return !known || known.TryGet() == &view; });
}

bool ViewManager::ExistPersistView(const ScreenBase& view) const {
    return std::ranges::any_of(_persistViews, [&](const auto& known) { return known.TryGet() == &view; });
}

bool ViewManager::RunNavigationEvent(NavigationEvent event) const {
    std::vector<Ref<ScreenBase>> views = ShowingViews.All();
    std::ranges::reverse(views);
    views.insert(views.end(), _persistViews.begin(), _persistViews.end());
    return std::ranges::any_of(views, [&](const auto& view) { return view && TakesNavigation(*view, event); });
}
