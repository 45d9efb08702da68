#include "meta/windows/realname/age_notice_btn.h"

#include "engine/app/app.h"
#include "meta/windows/realname/real_name_guide_view.h"
#include "online/realname/records/real_name_config.h"

void AgeNoticeBtn::Updated() { button->SetActive(GetScope().Need<App>().Get<RealNameSettings>().IsOn()); }

void AgeNoticeBtn::ShowTipsView() { AgeAppropriateTips::ShowTipsView(GetScope().Need<App>()); }
