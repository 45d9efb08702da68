#include "engine/record/enumerator_json.h"

#include <string>

#include "engine/text/strings.h"

namespace {

std::string BareSpelling(std::string_view name) {
    std::string bare = Miscs::ToLower(name);
    std::erase(bare, '_');
    return bare;
}

}  // namespace

int ReadOneOf(JsonReader& json, std::span<const std::string_view> names) {
    const std::string text(json.Text());
    const std::string wanted = BareSpelling(text);
    std::string known;
    for (size_t place = 0; place < names.size(); ++place) {
        if (names[place].empty()) continue;
        if (BareSpelling(names[place]) == wanted) return int(place);
        known += (known.empty() ? "" : ", ") + std::string(names[place]);
    }
    json.Fail(text + " is none of " + known);
}
