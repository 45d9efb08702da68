#pragma once

#include <exception>
#include <string>

class Scope;

// Why a step of the start-up has failed: a text or its key. `failure` may be null.
std::string StartFailureText(const Scope& app, const std::exception_ptr& failure);
