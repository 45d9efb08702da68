#include "engine/ecs/system_group.h"

#include "engine/base/log.h"
#include "engine/base/type_name.h"

SystemGroup::~SystemGroup() {
    Stop();
    while (!_systems.empty()) _systems.pop_back();
}

void SystemGroup::Updated() {
    for (const auto& system : _systems) Guarded(*system, &System::Run);
}

void SystemGroup::Stopped() {
    for (auto system = _systems.rbegin(); system != _systems.rend(); ++system) Guarded(**system, &System::Stop);
}

void SystemGroup::Guarded(System& system, void (System::*step)()) {
    try {
        (system.*step)();
    } catch (const std::exception& failure) {
        LogError("{}: {}", TypeName(typeid(system)), failure.what());
    }
}
