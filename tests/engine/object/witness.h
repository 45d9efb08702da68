/*
 * Appends a line with the object's name and the hook's name to the scope's Journal for each
 * lifecycle hook, then passes the hook's name to a replaceable callback.
 */
#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/base/scope.h"
#include "engine/object/component.h"
#include "engine/object/object.h"

struct Journal : std::vector<std::string> {
    // Leaves the journal empty, so the next call returns just what was logged in between.
    std::vector<std::string> Take() { return std::exchange(static_cast<std::vector<std::string>&>(*this), {}); }
};

// Logs each of the hooks below to the app's journal, then runs the test's own code.
class Witness : public Component {
public:
    std::function<void(std::string_view hook)> then = [](std::string_view) {};

protected:
    void Created() override { Note("created"); }
    void Enabled() override { Note("enabled"); }
    void Started() override { Note("started"); }
    void Updated() override { Note("updated"); }
    void Disabled() override { Note("disabled"); }
    void Destroyed() override { Note("destroyed"); }

private:
    void Note(std::string_view hook) {
        // Logged before the callback runs, so lines that the callback causes come after it.
        GetScope().Need<Journal>().push_back(GetObject().name + " " + std::string(hook));
        then(hook);
    }
};
