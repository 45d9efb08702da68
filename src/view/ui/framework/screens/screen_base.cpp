/*
 * Carries a screen from birth through closing to destruction. Close runs once: it informs
 * listeners, lets the derived class finish, then shuts off input for a screen that lives on, such
 * as one playing its death animation. Destruction enters the same path, so listeners hear of it
 * too.
 */
#include "view/ui/framework/screens/screen_base.h"

#include "engine/base/guarded.h"
#include "engine/object/is_part_of.h"
#include "engine/template/templates.h"
#include "engine/ui/controls/button.h"
#include "engine/ui/core/pointers.h"
#include "view/ui/framework/screens/double_tap_shield.h"
#include "view/ui/framework/screens/ui_pass_click_event.h"

void ScreenBase::Close() {
    if (std::exchange(_closed, true)) return;
    closing.Raise();
    Guarded(typeid(*this), [this] { FinishClosing(); });
    // FinishClosing may have destroyed the screen at once, and then its object must not be touched
    // any more.
    if (_destroyed) return;
    if (IsTapped()) DoubleTapShield::Raise(GetScope());

    CanvasGroup& group = CanvasGroup::Of(GetObject());
    group.interactable = group.blocksRaycasts = false;
}

bool ScreenBase::IsTapped() const {
    const Ref<Object> hit = GetScope().Need<Pointers>().LastPress().hit;
    // A blocker that passes taps on is part of the screen, yet its tap is meant for what lies
    // behind, so it does not count.
    return IsPartOf(hit, GetObject()) && !hit->Get<UIPassClickEvent>();
}

void ScreenBase::PlayBirth() {
    if (!uiAnim) uiAnim = GetObject().Get<UIAnimation>();
    if (uiAnim) uiAnim->PlayBornAnimation();
}

void ScreenBase::DieAndDestroy() {
    if (_destroyed) return;
    if (!uiAnim) return GetObject().Destroy();
    // Unscaled, so that the screen also goes away while the match is paused.
    GetScope().Need<Tweens>().After(*this, uiAnim->destroyDelayTime, [this] { GetObject().Destroy(); }).Unscaled();
    uiAnim->PlayDeathAnimation();
}

Object& ScreenBase::AddBlocker(const std::string& key, bool closes, bool passesTaps) {
    Object& blocker = *GetScope().Need<Templates>().Instantiate(key, GetObject());
    // The first sibling lies behind the others, so the content gets its own taps first.
    blocker.SetSiblingIndex(0);
    if (closes) blocker.Get<Button>()->onClick.Listen(*this, [this] { CloseUnlessHit(); });
    if (passesTaps) blocker.Add<UIPassClickEvent>();
    return blocker;
}

// Closes the screen, unless the tap hit the screen's own graphic.
void ScreenBase::CloseUnlessHit() {
    const Ref<Graphic> ground = GetObject().Get<Graphic>();
    if (!ground || !ground->BlocksTouch(GetScope().Need<Pointers>().Position())) Close();
}

void ScreenBase::Destroyed() {
    // Set before Close, so that DieAndDestroy does not destroy the object again and Close leaves
    // the canvas group alone.
    _destroyed = true;
    Close();
    OnParentDestroy();
}
