#include "engine/ecs/system_group.h"

#include "engine/base/guarded.h"

namespace {

void GuardedStep(System& system, void (System::*step)()) {
    Guarded(typeid(system), [&] { (system.*step)(); });
}

}  // namespace

SystemGroup::~SystemGroup() {
    Stop();
    while (!_systems.empty()) _systems.pop_back();
}

void SystemGroup::Updated() {
    for (const auto& system : _systems) GuardedStep(*system, &System::Run);
}

void SystemGroup::Stopped() {
    for (auto system = _systems.rbegin(); system != _systems.rend(); ++system) GuardedStep(**system, &System::Stop);
}
