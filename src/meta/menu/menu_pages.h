#pragma once

#include "engine/ui/core/canvas_group.h"
#include "meta/menu/account_display.h"
#include "view/ui/widgets/menu_news.h"

// What unlocks a page. The menu's guide unlocks the first three. The account stores them by these numbers.
enum class FunctionUnlockKey { Mall, Preset, Achievement, AlwaysOpen, NeverOpen };

// Opens a page of the menu when a button in `signs` is tapped or OPEN_MENU_PAGE asks for it.
class MenuPages : public AccountDisplay {
public:
    Ref<Object> signs, panels;
    Ref<CanvasGroup> main;

    void ShowSigns(Scope& player);

    RECORD(MenuPages, signs, panels, main)

private:
    void Created() override;
    void Updated() override;
    void Show(Scope& player) override { ShowSigns(player); }

    void Open(MenuPageArg& asked);
    void FollowPanel();

    DockerButtonGroup _dock;
    MenuPageArg _message;
    bool _isMainShown = true;
};

// Opens a page by the name of its template, unless a LevelLock on the same button keeps it closed.
class PageButton : public Component {
public:
    std::string page;

    RECORD(PageButton, page)

private:
    void Created() override;
};
