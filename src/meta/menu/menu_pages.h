#pragma once

#include "engine/base/scope.h"

// Opens the menu's pages for whoever asks for one with OPEN_MENU_PAGE. The app has one.
class MenuPages : public Owner {
public:
    explicit MenuPages(Scope& app);
};
