/*
 * Finds component types by name and derives a class's default name.
 */
#include "engine/template/component_types.h"

#include "engine/base/log.h"

const ComponentType* ComponentTypes::Find(const std::string& name) {
    const auto type = _byName.find(name);
    if (type != _byName.end()) return type->second.get();
    if (_unknown.insert(name).second) LogWarning("Templates name the component {}, which is not here", name);
    return nullptr;
}

std::string ComponentTypes::ClassName(const std::type_info& type) {
    const std::string name = TypeName(type);
    // Without a colon rfind gives npos, and npos + 1 is 0, so the whole name stays.
    return name.substr(name.rfind(':') + 1);
}
