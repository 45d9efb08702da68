#include "engine/record/edges_json.h"

#include <array>
#include <vector>

void JsonForm<Edges>::Write(JsonWriter& json, const Edges& edges) {
    WriteValue(json, std::array{edges.left, edges.top, edges.right, edges.bottom});
}

void JsonForm<Edges>::Read(JsonReader& json, Edges& edges) {
    std::vector<float> widths;
    ReadValue(json, widths);
    const size_t count = widths.size();
    if (count != 1 && count != 2 && count != 4) json.Fail("edges are one, two or four numbers");
    edges = {widths[0], widths[1 % count], widths[2 % count], widths[3 % count]};
}
