#include "engine/base/scope.h"

#include <stdexcept>

#include "engine/base/type_name.h"

Scope::~Scope() {
    EndOwned();
    while (!_owned.empty()) {
        // Takes the object out of the scope first, because its destructor may still use the scope.
        std::shared_ptr<void> last = std::move(_owned.back());
        _owned.pop_back();
        for (void*& thing : _things) {
            if (thing == last.get()) thing = nullptr;
        }
    }
}

void Scope::Remember(uint32_t type, void* thing) {
    if (type >= _things.size()) _things.resize(type + 1);
    if (_things[type]) throw std::logic_error("the scope has one of this type already");
    _things[type] = thing;
}

void Scope::ThrowParentHas(const std::type_info& type) {
    throw std::logic_error("a scope around this one has the " + TypeName(type) + ": ask with Need");
}
