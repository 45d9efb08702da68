#include "engine/template/pattern_reader.h"

#include <algorithm>
#include <iterator>

#include "engine/template/find_nearest.h"

namespace {

// Returns a member's text, or "", without moving the caller's reader.
std::string TextMember(JsonReader json, std::string_view wanted) {
    std::string_view name;
    for (json.BeginObject(); json.NextMember(name);) {
        if (name == wanted) return std::string(json.Text());
        json.Skip();
    }
    return {};
}

template <typename T>
T ReadOver(JsonReader& json, T value) {
    ReadValue(json, value);
    return value;
}

// Removes the first entry that fits from the list and returns it. Absent if there is none.
template <typename T, typename Fits>
Ref<T> TakeFirst(std::vector<Ref<T>>& list, Fits fits) {
    const auto found = std::ranges::find_if(list, [&](const Ref<T>& one) { return fits(*one); });
    if (found == list.end()) return {};
    const Ref<T> taken = *found;
    list.erase(found);
    return taken;
}

}  // namespace

Pattern PatternReader::Read(JsonReader json, const std::string& name) {
    _pattern.object = Begin(json);
    _pattern.object->name = name;
    ReadObject(json, *_pattern.object);
    for (PendingFields& fields : _fields) {
        FieldReader reader(fields.json, _pattern, fields.component, _surroundings.handlers);
        fields.type.ReadFields(reader, fields.component);
    }
    return std::move(_pattern);
}

std::unique_ptr<Object> PatternReader::Begin(const JsonReader& json) {
    const std::string base = TextMember(json, "base");
    if (base.empty()) return _surroundings.scenes.MakeObject("");
    std::optional<Pattern> copy = _surroundings.copyTemplate(base);
    if (!copy) json.Fail("no template " + base + " to begin with");
    _pattern.incomplete |= copy->incomplete;
    std::ranges::move(copy->connections, std::back_inserter(_pattern.connections));
    return std::move(copy->object);
}

void PatternReader::ReadObject(JsonReader& json, Object& object) {
    std::string_view member;
    for (json.BeginObject(); json.NextMember(member);) {
        const size_t slash = member.rfind('/');
        const Ref<Object> meant =
            slash == member.npos ? Ref<Object>(object) : FindNearest(json, object, member.substr(0, slash));
        if (!meant) json.Fail("no object " + std::string(member.substr(0, slash)));
        ReadMember(json, member.substr(slash + 1), *meant);
    }
}

void PatternReader::ReadMember(JsonReader& json, std::string_view member, Object& object) {
    if (member == "base") {
        json.Skip();  // Begin has read it already.
    } else if (member == "name") {
        object.name = json.Text();
    } else if (member == "tag") {
        object.tag = json.Text();
    } else if (member == "layer") {
        object.layer = _surroundings.layers.Of(json.Text());
    } else if (member == "active") {
        object.SetActive(json.Bool());
    } else if (member == "position") {
        object.SetLocalPosition(ReadOver(json, object.LocalPosition()));
    } else if (member == "rotation") {
        object.SetLocalRotation(ReadOver(json, object.LocalRotation()));
    } else if (member == "scale") {
        object.SetLocalScale(ReadOver(json, object.LocalScale()));
    } else if (member == "components") {
        ReadComponents(json, object);
    } else if (member == "children") {
        ReadChildren(json, object);
    } else if (member == "rect" || (!member.empty() && member[0] >= 'A' && member[0] <= 'Z')) {
        std::vector<Ref<Component>> inherited = object.GetAll<Component>();
        ReadComponent(json, member == "rect" ? "RectTransform" : member, object, inherited);
    } else {
        json.Fail("unknown member " + std::string(member));
    }
}

void PatternReader::ReadComponents(JsonReader& json, Object& object) {
    std::vector<Ref<Component>> inherited = object.GetAll<Component>();
    std::string_view name;
    for (json.BeginArray(); json.NextElement();) {
        for (json.BeginObject(); json.NextMember(name);) ReadComponent(json, name, object, inherited);
    }
}

void PatternReader::ReadComponent(JsonReader& json, std::string_view name, Object& object,
                                  std::vector<Ref<Component>>& inherited) {
    if (const ComponentType* type = _surroundings.components.Find(std::string(name))) {
        const auto isSame = [&](Component& one) { return &_surroundings.components.Of(one) == type; };
        const Ref<Component> known = TakeFirst(inherited, isSame);
        _fields.push_back({json, *type, known ? *known : object.Add(type->Make())});
    } else {
        _pattern.incomplete = true;
    }
    json.Skip();
}

void PatternReader::ReadChildren(JsonReader& json, Object& object) {
    std::vector<Ref<Object>> inherited = object.Children();
    for (json.BeginArray(); json.NextElement();) {
        const std::string name = TextMember(json, "name");
        const Ref<Object> known = TakeFirst(inherited, [&](Object& one) { return one.name == name; });
        if (known && !TextMember(json, "base").empty()) json.Fail(name + " is there already and takes no base");
        ReadObject(json, known ? *known : *object.AddChild(Begin(json)));
    }
}
