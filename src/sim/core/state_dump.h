#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "sim/math/fix.h"

// The hashed state as text, one line for each value:
//
//     BuildingController.building(52,47).health 180
//     ResourceController.resource_count_list[1].count 96 own
//
// Lines of values that may differ between the peers end in " own".
class StateDump {
public:
    // Enter appends a name or an index to the path. Leave removes it.
    void Enter(std::string_view name);
    void Enter(size_t place);
    void Leave();

    void SetOwn(bool isOwn) { _isOwn = isOwn; }

    void Write(int64_t number);
    void Write(Fix number);
    void Write(std::string_view text);

    const std::string& Lines() const { return _lines; }

private:
    void WriteLine(std::string_view value);

    std::string _path;
    std::vector<size_t> _outerLengths;  // The length of the path before each Enter.
    std::string _lines;
    bool _isOwn = false;
};
