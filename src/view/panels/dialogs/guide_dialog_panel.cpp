/*
 * Steps through a list of localized lines, typing each one out while its voice recording plays.
 * Init stores the keys and shows the first; after that, OnClick drives everything. The flag
 * _animationFinish decides what a tap means: finish the typing, or go on. After the last line the
 * panel closes, unless a lesson still waits for the player.
 */
#include "view/panels/dialogs/guide_dialog_panel.h"

#include "sim/data/localization.h"
#include "view/guide/guide_system.h"
#include "view/sound/audio_manager.h"
#include "view/ui/framework/input/touch_events_listener.h"
#include "view/ui/framework/screens/double_tap_shield.h"
#include "view/ui/framework/screens/panel_system.h"

void GuideDialogPanel::OnAwake() {
    Object& words = Text->GetObject();
    _tmpHelper = words.Get<RichTextHelper>();
    // The helper is added if the text object lacks one, because OnClick and the completion
    // callback both rely on it.
    if (!_tmpHelper) _tmpHelper = words.Add<RichTextHelper>();
    _tmpHelper->OnTypewriteComplete(*this, [this] { ShowFinished(true); });
}

void GuideDialogPanel::Init(std::vector<std::string> keys, bool globalClickClose) {
    _sentences = std::move(keys);
    _currentIndex = 0;
    GlobalClickImage->SetActive(globalClickClose);
    if (!globalClickClose) {
        // With the image inactive, taps have to come from the gesture listener instead.
        GetScope().Need<TouchEventsListener>().ListenClickGesture(*this, [this](Vector2) {
            DoubleTapShield::Raise(GetScope());  // Otherwise, a double tap would also complete the next line.
            OnClick();
            return false;  // The map handles the tap, too.
        });
    }
    if (!_sentences.empty()) SetText(0);
}

void GuideDialogPanel::SetText(size_t index) {
    const std::string& key = _sentences[index];
    GetScope().Need<AudioManager>().Play("dub_" + key);
    Text->SetText("<typewrite>" + GetScope().Need<Localization>().GetLocalizedStr(key));
    // Must follow each new text, or the next tap would skip the line instead of completing it.
    ShowFinished(false);
}

// The two hints exclude each other, and neither shows when the full-screen image is inactive.
void GuideDialogPanel::ShowFinished(bool finished) {
    _animationFinish = finished;
    const bool asksForTap = GlobalClickImage->IsActiveItself();
    ContinueText->GetObject().SetActive(asksForTap && finished);
    SkipText->GetObject().SetActive(asksForTap && !finished);
}

void GuideDialogPanel::OnClick() {
    if (!_animationFinish) return _tmpHelper->ClearAllTypewriteTween();
    auto& audio = GetScope().Need<AudioManager>();
    audio.Play("dialog_panel_trigger");
    // With two sentences, a tap at index 0 shows index 1; the next finds 2 < 2 false and goes on
    // to the closing check.
    if (_currentIndex + 1 < _sentences.size()) {
        SetText(++_currentIndex);
    } else if (!IsLessonWaiting()) {
        audio.Stop(AudioType::DubbingDialog);
        return Close();
    }
    if (uiAnim) uiAnim->PlayInteractAnimation();
}

// True if these are words of a lesson that ask the player to do something. They stay until he has done it.
bool GuideDialogPanel::IsLessonWaiting() const {
    return !GlobalClickImage->IsActiveItself() && GetScope().Get<GuideSystem>().IsInGuideScene();
}

void ShowGuideDialogByLocalizationKeys(Scope& scene, const std::vector<std::string>& keys, std::string_view portrait,
                                       bool globalClickClose) {
    const auto panel = scene.Need<PanelSystem>().Show<GuideDialogPanel>("guide_dialog_panel", keys, globalClickClose);
    // Show can come back without a panel; then there is no portrait to set.
    if (panel) panel->Portrait->SetSprite(portrait);
}
