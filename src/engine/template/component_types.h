/*
 * Lets code that knows a component only by its name or as a Component& make, copy, read and search
 * it as its real class. Register creates a ComponentTypeOf<T>, which casts the Component& back to
 * T. _byName owns these objects and _byClass points to the same ones, so a lookup by name and one
 * by object lead to the same type.
 */
#pragma once

#include <functional>
#include <memory>
#include <stdexcept>
#include <string>
#include <typeindex>
#include <unordered_map>
#include <unordered_set>

#include "engine/template/field_reader.h"
#include "engine/template/fields.h"

// A component passed in must be of the class that this type stands for, because the casts to it
// are unchecked.
class ComponentType {
public:
    virtual ~ComponentType() = default;
    virtual std::unique_ptr<Component> Make() const = 0;
    virtual std::unique_ptr<Component> Copy(const Component& component) const = 0;
    virtual void ReadFields(FieldReader& reader, Component& component) const = 0;
    virtual void ForEachLink(Component& component, const std::function<void(AnyRef&)>& visit) const = 0;
};

// The component classes that templates can name. RegisterAll adds most of them.
class ComponentTypes {
public:
    template <std::derived_from<Component> T>
    void Register(const std::string& name = ClassName(typeid(T)));

    // Null for a class that is not registered, which is logged once.
    const ComponentType* Find(const std::string& name);
    // typeid gives the object's actual class, so a class derived from a registered one needs its
    // own registration. Without one, at() throws std::out_of_range.
    const ComponentType& Of(const Component& component) const { return *_byClass.at(typeid(component)); }

private:
    static std::string ClassName(const std::type_info& type);  // Without its namespace.

    std::unordered_map<std::string, std::unique_ptr<ComponentType>> _byName;
    std::unordered_map<std::type_index, const ComponentType*> _byClass;
    std::unordered_set<std::string> _unknown;
};

template <typename T>
class ComponentTypeOf : public ComponentType {
public:
    std::unique_ptr<Component> Make() const override { return std::make_unique<T>(); }

    std::unique_ptr<Component> Copy(const Component& component) const override {
        auto copy = std::make_unique<T>();
        // For a class without recorded fields, the copy is simply a new T with its defaults.
        if constexpr (Recorded<T>) CopyFields(static_cast<const T&>(component), *copy);
        return copy;
    }

    void ReadFields(FieldReader& reader, Component& component) const override {
        reader.ReadComponent(static_cast<T&>(component));
    }

    void ForEachLink(Component& component, const std::function<void(AnyRef&)>& visit) const override {
        ::ForEachLink(static_cast<T&>(component), visit);
    }
};

template <std::derived_from<Component> T>
void ComponentTypes::Register(const std::string& name) {
    const auto [type, isNew] = _byName.emplace(name, std::make_unique<ComponentTypeOf<T>>());
    // emplace keeps the first type under a name that is taken, and _byClass is not touched.
    if (!isNew) throw std::logic_error("two components are called " + name);
    _byClass[typeid(T)] = type->second.get();
}
