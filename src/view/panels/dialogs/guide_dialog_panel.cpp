#include "view/panels/dialogs/guide_dialog_panel.h"

#include "sim/data/localization.h"
#include "view/sound/audio_manager.h"
#include "view/ui/framework/screens/panel_system.h"

void GuideDialogPanel::OnAwake() {
    Object& words = Text->GetObject();
    _tmpHelper = words.Get<RichTextHelper>();
    if (!_tmpHelper) _tmpHelper = words.Add<RichTextHelper>();
    _tmpHelper->OnTypewriteComplete(*this, [this] { ShowFinished(true); });
}

void GuideDialogPanel::Init(std::vector<std::string> keys, bool globalClickClose) {
    _sentences = std::move(keys);
    _currentIndex = 0;
    GlobalClickImage->SetActive(globalClickClose);
    if (!_sentences.empty()) SetText(0);
}

void GuideDialogPanel::SetText(size_t index) {
    const std::string& key = _sentences[index];
    GetScope().Need<AudioManager>().Play("dub_" + key);
    Text->SetText("<typewrite>" + GetScope().Need<Localization>().GetLocalizedStr(key));
    ShowFinished(false);
}

void GuideDialogPanel::ShowFinished(bool finished) {
    _animationFinish = finished;
    ContinueText->GetObject().SetActive(finished);
    SkipText->GetObject().SetActive(!finished);
}

void GuideDialogPanel::OnClick() {
    if (!_animationFinish) return _tmpHelper->ClearAllTypewriteTween();
    auto& audio = GetScope().Need<AudioManager>();
    audio.Play("dialog_panel_trigger");
    if (_currentIndex + 1 >= _sentences.size()) {
        audio.Stop(AudioType::DubbingDialog);
        return Close();
    }
    SetText(++_currentIndex);
    if (uiAnim) uiAnim->PlayInteractAnimation();
}

void ShowGuideDialogByLocalizationKeys(Scope& scene, const std::vector<std::string>& keys, std::string_view portrait) {
    const auto panel = scene.Need<PanelSystem>().Show<GuideDialogPanel>("guide_dialog_panel", keys, true);
    if (panel) panel->Portrait->SetSprite(portrait);
}
