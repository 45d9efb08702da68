#include "engine/template/pattern.h"

#include <unordered_map>

#include "engine/template/component_types.h"

namespace {

using Copies = std::unordered_map<const RefTarget*, RefTarget*>;

std::unique_ptr<Object> CopyTree(Object& original, Scenes& scenes, const ComponentTypes& components, Copies& copies) {
    auto copy = scenes.MakeObject(original.name);
    copies[&original] = copy.get();
    copy->tag = original.tag;
    copy->layer = original.layer;
    copy->SetLocalPosition(original.LocalPosition());
    copy->SetLocalRotation(original.LocalRotation());
    copy->SetLocalScale(original.LocalScale());
    copy->SetActive(original.IsActiveItself());
    for (const Ref<Component>& component : original.GetAll<Component>()) {
        copies[&*component] = &copy->Add(components.Of(*component).Copy(*component));
    }
    for (const Ref<Object>& child : original.Children()) {
        copy->AddChild(CopyTree(*child, scenes, components, copies));
    }
    return copy;
}

}  // namespace

Pattern Pattern::Copy(Scenes& scenes, const ComponentTypes& components) const {
    Copies copies;
    Pattern copy = {CopyTree(*object, scenes, components, copies), {}, incomplete};
    for (const Ref<Component>& component : copy.object->GetAllWithin<Component>()) {
        components.Of(*component).ForEachLink(*component, [&](AnyRef& link) {
            const auto target = copies.find(link.Target());
            if (target != copies.end()) link = AnyRef(*target->second);
        });
    }
    for (const Connection& connection : connections) {
        copy.connections.push_back({static_cast<Component&>(*copies.at(&*connection.source)),
                                    static_cast<Component&>(*copies.at(&*connection.target)), connection.connect});
    }
    return copy;
}
