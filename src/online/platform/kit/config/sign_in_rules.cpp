/*
 * Converts a GrantType to and from JSON: password grants carry all their settings, others just a
 * type.
 */
#include "online/platform/kit/config/sign_in_rules.h"

void JsonForm<GrantType>::Write(JsonWriter& json, const GrantType& grant) {
    if (grant.IsPasswordAuth()) return WriteValue(json, grant.Password);
    json.BeginObject();
    json.Name("type");
    json.Text(grant.Type);
    json.EndObject();
}

void JsonForm<GrantType>::Read(JsonReader& json, GrantType& grant) {
    PasswordAuthGrantType read;
    // Cleared first, since the initial "Password" would turn input without a type into a password
    // grant.
    read.Type.clear();
    ReadValue(json, read);
    grant = {read.Type};
    if (grant.IsPasswordAuth()) grant.Password = std::move(read);
}
