#pragma once

#include <stdexcept>
#include <string>

// Thrown when code uses something that is gone or was never there, such as a destroyed component or a missing table
// row.
class AbsentError : public std::runtime_error {
public:
    explicit AbsentError(const std::string& what) : std::runtime_error("absent: " + what) {}
};
