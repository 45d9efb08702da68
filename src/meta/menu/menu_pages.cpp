#include "meta/menu/menu_pages.h"

#include <algorithm>
#include <utility>

#include "engine/app/app.h"
#include "engine/template/templates.h"
#include "engine/ui/core/ui_tweens.h"
#include "online/platform/kit/common_ui_util.h"
#include "online/player/calls/user_remote_data_utils.h"
#include "online/player/match_player.h"
#include "sim/data/localization.h"
#include "view/ui/framework/screens/back_key.h"
#include "view/ui/framework/screens/eui_view_manager.h"
#include "view/ui/widgets/basic/level_lock.h"
#include "view/ui/widgets/hints/hint_view.h"

namespace {

struct MenuPage {
    DockerBtnActionType action;
    const char* key;  // The name of the page's template.
    FunctionUnlockKey unlock = FunctionUnlockKey::AlwaysOpen;
    int wins = 0;           // With this many wins, the page is open even if the guide has not unlocked it.
    const char* name = "";  // The text key of the page's name. Used in the hint about a locked page.
};
constexpr MenuPage Pages[] = {
    {DockerBtnActionType::Main, ""},
    {DockerBtnActionType::Mall, "mall_panel", FunctionUnlockKey::Mall, 2, "menu_mall"},
    {DockerBtnActionType::Preset, "preset_edit_panel", FunctionUnlockKey::Preset, 1, "menu_cards"},
    {DockerBtnActionType::Hero, "hero_info_view", FunctionUnlockKey::NeverOpen},
    {DockerBtnActionType::Bag, "bag_panel", FunctionUnlockKey::NeverOpen},
    {DockerBtnActionType::Achievement, "achievement_panel", FunctionUnlockKey::Achievement, 1, "menu_trophies"},
    {DockerBtnActionType::Setting, "system_settings_panel"},
};

const MenuPage& PageOf(DockerBtnActionType action) { return *std::ranges::find(Pages, action, &MenuPage::action); }
const MenuPage& PageOf(const Object& sign) { return PageOf(sign.Get<DockerBtnHelper>()->dockerBtnActionType); }

bool IsOpenTo(Scope& player, const MenuPage& page) {
    using Key = UserRemoteDataUtils::Key;
    if (page.action == DockerBtnActionType::Main) return true;
    if (page.unlock == FunctionUnlockKey::NeverOpen) return false;
    if (page.unlock == FunctionUnlockKey::AlwaysOpen) return true;
    const auto& remote = player.Need<UserRemoteDataUtils>();
    return remote.GetDicInt(Key::FUNCTION_UNLOCK, int(page.unlock)) > 0 ||
           remote.GetInt(Key::GAME_WIN_COUNT) >= page.wins;
}

void TellWhenItOpens(Scope& menu, const MenuPage& page) {
    const int wins = PlayerScope(menu).Need<UserRemoteDataUtils>().GetInt(UserRemoteDataUtils::Key::GAME_WIN_COUNT);
    if (page.wins <= wins) return;  // No hint, because more wins do not open this page.
    HintView::ShowHint(menu, "再胜利{0}场后开放{1}",
                       {std::to_string(page.wins - wins), menu.Need<Localization>().GetLocalizedStr(page.name)});
}

void AskToQuit(Scope& menu) {
    const auto& texts = menu.Need<Localization>();
    menu.Need<EUIViewManager>().ShowConfirmView({
        .content = texts.GetLocalizedStr("exit_question"),
        .confirmCall = [&app = menu.Need<App>()] { app.Get<CommonUiUtil>().OnApplicationQuit(); },
        .confirmText = texts.GetLocalizedStr("menu_quit"),
    });
}

}  // namespace

void MenuPages::Created() {
    for (const MenuPage& page : Pages) {
        if (page.action != DockerBtnActionType::Main) GetScope().Need<Templates>().Expect(page.key);
    }
    for (const Ref<Object>& sign : signs->Children()) {
        const Ref<Button> button = sign->Get<Button>();
        _dock.RegisterHandle(*button);
        button->onClick.Listen(
            *this, [this, page = PageOf(*sign).action] { MenuBus(GetScope()).Ask<OPEN_MENU_PAGE>({page}); });
    }
    _dock.SetCurrentSelectIndex(0);
    ShowSigns(PlayerScope(GetScope()));
    MenuBus(GetScope()).Listen<OPEN_MENU_PAGE>(*this, [this](MenuPageArg& asked) { Open(asked); });
    MenuBus(GetScope()).Listen<PANEL_MESSAGE>(*this, [this](MenuPageArg& message) { message = _message; });
    auto& backKey = GetScope().Need<BackKey>();
    backKey.pressedWithNothingOpen.Listen(*this, [this, &backKey] {
        if (backKey.IsInReach(*signs->Child(0))) AskToQuit(GetScope());
    });
}

void MenuPages::ShowSigns(Scope& player) {
    for (const Ref<Object>& sign : signs->Children()) sign->SetActive(IsOpenTo(player, PageOf(*sign)));
}

void MenuPages::Open(MenuPageArg& asked) {
    auto& views = GetScope().Need<EUIViewManager>();
    const MenuPage& page = PageOf(asked.page);
    if (!IsOpenTo(PlayerScope(GetScope()), page)) return TellWhenItOpens(GetScope(), page);
    asked.isShown = true;
    if (page.action == DockerBtnActionType::Main) {
        if (const Ref<EUIBaseView> panel = views.GetTopPanel()) panel->Close();
        return;
    }
    _message = asked;
    views.ShowUIPanel<EUIBasePanel>(page.key);
    _message = {};
}

void MenuPages::Updated() {
    AccountDisplay::Updated();
    FollowPanel();
}

// Selects the dock button of the open panel, and hides the main page while a panel is open.
void MenuPages::FollowPanel() {
    constexpr float FadeSeconds = 0.15f;
    const Ref<EUIBaseView> panel = GetScope().Need<EUIViewManager>().GetTopPanel();
    if (panel && panel->GetObject().Parent() != panels) panel->GetObject().SetParent(*panels);
    int open = panel ? -1 : 0;
    for (int index = 1; panel && index < signs->ChildCount(); ++index) {
        if (panel->Key == PageOf(*signs->Child(index)).key) open = index;
    }
    _dock.SetCurrentSelectIndex(open);
    if (std::exchange(_isMainShown, !panel) == !panel) return;
    main->interactable = main->blocksRaycasts = _isMainShown;
    UiTweens::Fade(*main, _isMainShown, FadeSeconds);
}

void PageButton::Created() {
    GetScope().Need<Templates>().Expect(page);
    GetObject().Get<Button>()->onClick.Listen(*this, [this] {
        const Ref<LevelLock> lock = GetObject().Get<LevelLock>();
        if (!lock || !lock->Refuses()) GetScope().Need<EUIViewManager>().ShowUIPanel<EUIBaseView>(page);
    });
}
