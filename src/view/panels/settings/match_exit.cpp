#include "view/panels/settings/match_exit.h"

#include <exception>
#include <memory>

#include "engine/base/absent_error.h"
#include "engine/object/scenes.h"
#include "engine/template/templates.h"
#include "sim/data/localization.h"
#include "sim/match/match_view.h"
#include "view/ui/framework/screens/new_confirm_view.h"
#include "view/ui/framework/screens/ui_loading_scope.h"

// Two calls at the same time share one question to the player.
Task<bool> MatchExit::Leave(Choice choice) {
    bool leaves = false;
    do {
        if (!_leaving || _leaving->Done()) _leaving = SaveOrAsk(choice);
        leaves = co_await *_leaving;
    } while (!leaves && choice == MustLeave);
    co_return leaves;
}

bool MatchExit::IsAsking() const { return _question && !_question->IsClosed(); }

void MatchExit::LeaveAnyway() {
    if (IsAsking()) _question->OnClickCancel();
}

Task<bool> MatchExit::SaveOrAsk(Choice choice) {
    auto* match = _scene.Find<MatchView>();
    if (!match || co_await Save(*match)) co_return true;
    match->SetTimeHeld(this, true);
    const bool leaves = co_await Ask(choice);
    if (leaves) co_await Save(*match);  // Tries again, because the player may have made room on the disk.
    match->SetTimeHeld(this, false);
    co_return leaves;
}

Task<bool> MatchExit::Save(const MatchView& match) {
    constexpr float LongestSave = 300;                  // In seconds.
    const UILoadingScope loading(_scene, LongestSave);  // The save would miss orders given now.
    try {
        co_await match.SaveRun();
        co_return true;
    } catch (const AbsentError&) {
        throw;                         // The match has ended.
    } catch (const std::exception&) {  // The reason is in the log.
        co_return false;
    }
}

Task<bool> MatchExit::Ask(Choice choice) {
    const auto& texts = _scene.Need<Localization>();
    const auto answered = std::make_shared<Event<bool>>();
    const Task<bool> leaves = answered->Next();
    Object& root = _scene.Need<Scenes>().Root();
    _question = _scene.Need<Templates>().Instantiate("unsaved_run_view", root)->Get<NewConfirmView>();
    _question->ShowView({.content = texts.Translate("城镇未能保存，请检查磁盘空间"),
                         .confirmCall = [answered] { answered->Raise(false); },
                         .cancelCall = [answered] { answered->Raise(true); },
                         .confirmText = texts.Translate(choice == MayStay ? "留下" : "重试"),
                         .cancelText = texts.Translate("仍然离开")});
    return leaves;
}
