#include "engine/template/component_types.h"

#include "engine/base/log.h"

const ComponentType* ComponentTypes::Find(const std::string& name) {
    const auto type = _byName.find(name);
    if (type != _byName.end()) return type->second.get();
    if (_unknown.insert(name).second) LogWarning("Templates name the component {}, which is not here", name);
    return nullptr;
}
