/*
 * Derives a buff row's type and its list of parameters from the row's texts.
 */
#include "sim/data/buff_rows.h"

void GameBuffConfig::OnAfterDeserialize() {
    type = GameBuffTypeByKey(buff_key);
    parameters.clear();
    // Empty parts count too: "a,,b" gives three parameters and "a," gives two.
    for (size_t start = 0; start <= param.size();) {
        const size_t end = std::min(param.find(',', start), param.size());
        parameters.push_back(param.substr(start, end - start));
        start = end + 1;
    }
}
