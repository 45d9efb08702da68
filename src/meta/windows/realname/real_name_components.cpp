#include "engine/template/register_all.h"
#include "meta/meta_components.h"
#include "meta/windows/realname/addition_info_view.h"
#include "meta/windows/realname/age_notice_btn.h"
#include "meta/windows/realname/common_addition_tips.h"
#include "meta/windows/realname/real_name_guide_view.h"
#include "meta/windows/realname/real_name_info_btn.h"
#include "meta/windows/realname/verify_real_name_view.h"
#include "meta/windows/realname/visitor_confirm_view.h"

void RegisterRealNameWindows(ComponentTypes& components, Handlers& handlers) {
    RegisterAll<AdditionInfoView, AgeAppropriateTips, AgeNoticeBtn, CommonAdditionTips, RealNameGuideView,
                RealNameInfoBtn, VerifyRealNameView, VisitorConfirmView>(components, handlers);
}
