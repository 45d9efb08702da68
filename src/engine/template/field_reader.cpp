#include "engine/template/field_reader.h"

#include <iterator>

// Below `top`, at the first depth where there is one: a base may have brought others of that name.
static std::vector<Ref<Object>> FindNearest(Object& top, std::string_view path) {
    std::vector<Ref<Object>> found, level = {top};
    while (found.empty() && !level.empty()) {
        std::vector<Ref<Object>> next;
        for (const Ref<Object>& object : level) {
            if (const Ref<Object> child = object->Child(path)) found.push_back(child);
            std::ranges::copy(object->Children(), std::back_inserter(next));
        }
        level = std::move(next);
    }
    return found;
}

bool FieldReader::Names(std::string_view member, std::string_view field) {
    return member == field || member == WithoutUnderscore(field);
}

std::string_view FieldReader::WithoutUnderscore(std::string_view field) {
    return field.starts_with('_') ? field.substr(1) : field;
}

Object& FieldReader::FindObject(std::string_view path) const {
    const bool fromTop = path.starts_with('/');
    Object& start = fromTop ? *_pattern.object : _component.GetObject();
    if (fromTop) path.remove_prefix(1);
    if (path.empty()) return start;
    const std::vector<Ref<Object>> found = FindNearest(start, path);
    if (found.empty()) _json.Fail("no object " + std::string(path));
    if (found.size() > 1) _json.Fail("more than one object " + std::string(path));
    return *found.front();
}

void FieldReader::MissLink(const std::string& what) const {
    if (!_pattern.incomplete) _json.Fail("no " + what + " there");
}
