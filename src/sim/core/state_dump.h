#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "sim/math/fix.h"

// The hashed state as text, a line for each value, so that diff names where two runs part:
//
//     BuildingController.building(52,47).health 180
//     ResourceController.resource_count_list[1].count 96 own
//
// What differs between the peers of a match anyway ends in " own".
class StateDump {
public:
    // One step down the path and up again: a name, or a place in a list.
    void Enter(std::string_view name);
    void Enter(size_t place);
    void Leave();

    void SetOwn(bool isOwn) { _isOwn = isOwn; }

    // The value at the end of the path.
    void Write(int64_t number);
    void Write(Fix number);
    void Write(std::string_view text);

    const std::string& Lines() const { return _lines; }

private:
    void WriteLine(std::string_view value);

    std::string _path;
    std::vector<size_t> _outerLengths;  // Of the path before each step.
    std::string _lines;
    bool _isOwn = false;
};
