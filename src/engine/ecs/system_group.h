#pragma once

#include <memory>
#include <vector>

#include "engine/ecs/system.h"

// Runs systems in the order in which they were added. If one throws, the others still run.
class SystemGroup : public System {
public:
    ~SystemGroup() override;

    template <typename T, typename... Arguments>
    T& Add(Arguments&&... arguments) {
        auto system = std::make_unique<T>(std::forward<Arguments>(arguments)...);
        T& added = *system;
        _systems.push_back(std::move(system));
        return added;
    }

protected:
    void Updated() override;
    void Stopped() override;

private:
    std::vector<std::unique_ptr<System>> _systems;
};
