/*
 * Matches JSON names with field names, and turns the paths in a template into objects.
 */
#include "engine/template/field_reader.h"

#include "engine/template/find_nearest.h"

bool FieldReader::Names(std::string_view member, std::string_view field) {
    // A field _title can be written as "title" or as "_title".
    return member == field || member == WithoutUnderscore(field);
}

std::string_view FieldReader::WithoutUnderscore(std::string_view field) {
    return field.starts_with('_') ? field.substr(1) : field;
}

Object& FieldReader::FindObject(std::string_view path) const {
    const bool fromTop = path.starts_with('/');
    Object& start = fromTop ? *_pattern.object : _component.GetObject();
    if (fromTop) path.remove_prefix(1);
    // The path "/" is empty by now and means the template's top object; "" means the component's
    // own object.
    if (path.empty()) return start;
    const Ref<Object> found = FindNearest(_json, start, path);
    if (!found) _json.Fail("no object " + std::string(path));
    return *found;
}

void FieldReader::MissLink(const std::string& what) const {
    if (!_pattern.incomplete) _json.Fail("no " + what + " there");
}
