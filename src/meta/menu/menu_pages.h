#pragma once

#include "engine/ui/core/canvas_group.h"
#include "meta/menu/account_display.h"
#include "view/ui/widgets/menu_news.h"

// The condition for opening a page. The first three are entries of the account's FUNCTION_UNLOCK, which the guide sets.
enum class FunctionUnlockKey { Mall, Preset, Achievement, AlwaysOpen, NeverOpen };

// Opens the menu's pages, by the signs on its beam or by OPEN_MENU_PAGE. If no page is open, the main page is shown.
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
