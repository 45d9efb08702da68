#pragma once

#include "engine/ui/core/canvas_group.h"
#include "meta/menu/account_display.h"
#include "view/ui/widgets/menu_news.h"

// What lets a page open: its entry in the account's FUNCTION_UNLOCK, which the guide sets, or none.
enum class FunctionUnlockKey { Mall, Preset, Achievement, AlwaysOpen, NeverOpen };

// The signs on the menu's beam, each of which opens a page, and OPEN_MENU_PAGE. While no page is open, the main one
// is there, so whatever closes a page leads back to it. There the back key asks whether to leave the game.
class MenuPages : public AccountDisplay {
public:
    Ref<Object> signs, panels;
    Ref<CanvasGroup> main;

    // Shows the signs of the pages that are open to the player.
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
