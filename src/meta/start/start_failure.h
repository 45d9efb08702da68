#pragma once

#include <exception>
#include <string>

class Scope;

// What has kept a step of the start-up from its end, as the player is told it: in Chinese, which is its own key. The
// cause may be unknown.
std::string StartFailureText(const Scope& app, const std::exception_ptr& failure);
