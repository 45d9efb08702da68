#include "view/ui/widgets/hints/hint_view.h"

#include <algorithm>
#include <filesystem>

#include "engine/files/folders.h"
#include "engine/task/main_thread.h"
#include "engine/template/templates.h"
#include "engine/ui/controls/ui_feedback.h"
#include "online/backend/server_utils.h"
#include "online/platform/kit/storage/disk_space.h"
#include "sim/commands/frame_sync_service.h"
#include "sim/data/localization.h"
#include "sim/match/match_view.h"
#include "view/ui/framework/adaptation/canvas_util.h"
#include "view/ui/widgets/hints/bullet_text.h"
#include "view/ui/widgets/hints/hint_text.h"

namespace {

// Whether ten lines of this kind are visible already.
template <typename Line>
bool HasEnough(const Object& canvas) {
    constexpr int Most = 10;
    return std::ranges::count_if(canvas.Children(),
                                 [](const Ref<Object>& child) { return bool(child->Get<Line>()); }) >= Most;
}

}  // namespace

void HintView::ShowHint(Scope& scope, std::string_view key, const TextKeys::Arguments& arguments) {
    ShowHintText(scope, scope.Need<TextKeys>().lookUp(key, arguments));
}

void HintView::ShowHintText(Scope& scope, std::string_view text) {
    const Ref<Canvas> canvas = CanvasUtil::GameCanvas(scope);
    if (!canvas || HasEnough<HintText>(canvas->GetObject())) return;
    const char* key = canvas->GetScope().Find<MatchView>() ? "hint_text" : "hint_text_external";
    scope.Need<Templates>().Instantiate(key, canvas->GetObject())->Get<HintText>()->SetText(text);
}

void HintView::ShowBullet(Scope& scope, std::string_view text) {
    const Ref<Canvas> canvas = CanvasUtil::GameCanvas(scope);
    if (!canvas) return;
    const MatchView* match = canvas->GetScope().Find<MatchView>();
    if (match && match->Read<FrameSyncService>().IsCatchingFrame()) return;
    if (HasEnough<BulletText>(canvas->GetObject())) return;
    scope.Need<Templates>().Instantiate("bullet_text", canvas->GetObject())->Get<BulletText>()->SetText(text);
}

void HintView::ShowRefusals(Scope& app) {
    const auto show = [&app](const std::string& reason) {
        ShowHintText(app, app.Need<Localization>().Translate(reason));
    };
    app.Need<UiFeedback>().refusal.Listen(app, show);
    app.Get<ServerUtils>().OnHint.Listen(app, show);
    unawaitedFailure.Listen(app, [&app, show](const std::exception_ptr& failure) {
        try {
            std::rethrow_exception(failure);
        } catch (const std::filesystem::filesystem_error&) {
            const bool isFull = IsDiskFull(app.Need<Folders>());
            // Shown in the next frame, because the task may have ended with a screen that is being destroyed.
            app.Need<MainThread>().Post([show, isFull] {
                show(isFull ? "磁盘空间不足，请清理后重试。" : "无法读写游戏文件夹，请检查权限后重试。");
            });
        } catch (...) {  // The log tells of all other failures.
        }
    });
}
