#include "meta/screens/players/change_views.h"

#include "engine/base/log.h"
#include "engine/template/templates.h"
#include "online/player/match_player.h"
#include "online/player/players/player_profile.h"
#include "sim/core/consts.h"
#include "sim/data/localization.h"
#include "view/resources/prefab_manager.h"
#include "view/ui/framework/screens/eui_view_manager.h"
#include "view/ui/widgets/hints/hint_view.h"

namespace {

PlayerProfile& OwnProfile(Scope& scope) { return PlayerScope(scope).Need<PlayerProfile>(); }

}  // namespace

void ChangeNameView::Show(Scope& scope) { scope.Need<EUIViewManager>().Show<ChangeNameView>("change_name_view"); }

void ChangeNameView::SendChangeName() {
    if (!SendName(*InputField, [this](const std::string& name) { return OwnProfile(GetScope()).ChangeUserName(name); }))
        LogInfo("输入名字为空");
}

void ChangeSignatureView::Show(Scope& scope) {
    scope.Need<EUIViewManager>().Show<ChangeSignatureView>("change_signature_view");
}

void ChangeSignatureView::OnAwake() {
    LimitWidth(*InputField, Consts::MaxUserSignatureLength);
    InitContent();
}

void ChangeSignatureView::OnStart() {
    InputField->Focus();
    if (_before == PlayerProfile::FirstSignature) InputField->SelectAll();
}

// Shows the current signature. A new player's signature is a text of the game, so it is translated.
void ChangeSignatureView::InitContent() {
    const auto* profile = PlayerScope(GetScope()).Find<PlayerProfile>();
    if (!profile || !profile->User()) return;
    _before = profile->User()->Signature.value_or("");
    InputField->SetText(GetScope().Need<Localization>().Translate(_before));
}

// Sends the new signature. If the player has changed nothing, sends the original text, not its translation.
void ChangeSignatureView::SendChangeSignature() {
    const std::string shown = InputField->Text();
    const bool isAsBefore = shown == GetScope().Need<Localization>().Translate(_before);
    Send([this, signature = isAsBefore ? _before : shown] { return ChangeSignature(signature); });
}

Task<ErrorKind> ChangeSignatureView::ChangeSignature(std::string signature) {
    const auto changed = co_await OwnProfile(GetScope()).ChangeSignature(std::move(signature));
    if (changed.reply.Senstive)
        HintView::ShowHint(GetScope(), "签名中包含的非法字符将使用*代替显示");
    else if (changed.reply.LengthLimit)
        HintView::ShowHint(GetScope(), "文本长度超出上限，最多100个字符");
    co_return changed.error;
}

void ChangeIconView::Show(Scope& scope) { scope.Need<EUIViewManager>().Show<ChangeIconView>("change_icon_view"); }

void ChangeIconView::OnAwake() {
    const int count = GetScope().Need<PrefabManager>().GetPlayerHeadIconCount();
    for (int index = 0; index < count; ++index) {
        Object& tab = *GetScope().Need<Templates>().Instantiate("player_icon_select_tab", *ContentHolder);
        tabs.push_back(tab.Get<PlayerIconSelectTab>());
        tabs.back()->Init(index);
        tabs.back()->onClick = [this, index] { OnSelect(index); };
    }
}

void ChangeIconView::OnSelect(int index) {
    if (index == selectingTab) return;
    selectingTab = index;
    for (int tab = 0; tab < std::ssize(tabs); ++tab) tabs[size_t(tab)]->SetSelected(tab == index);
}

void ChangeIconView::OnConfirm() {
    if (selectingTab >= 0) Send([this] { return OwnProfile(GetScope()).ChangeUserIcon(selectingTab); });
}
