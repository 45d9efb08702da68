#pragma once

#include <exception>
#include <string>

class Scope;

// Why a step of the start-up has failed, in words for the player: a text, or its key. `failure` is null when the cause
// is unknown.
std::string StartFailureText(const Scope& app, const std::exception_ptr& failure);
