#pragma once

#include <stdexcept>
#include <string>

// Thrown when code uses something that is gone or was never there.
class AbsentError : public std::runtime_error {
public:
    explicit AbsentError(const std::string& what) : std::runtime_error("absent: " + what) {}
};
