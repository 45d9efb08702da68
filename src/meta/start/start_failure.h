#pragma once

#include <exception>
#include <string>

struct Folders;

// What has kept a step of the start-up from its end, as the player is told it: in Chinese, which is its own key.
std::string StartFailureText(const std::exception_ptr& failure, const Folders& folders);
