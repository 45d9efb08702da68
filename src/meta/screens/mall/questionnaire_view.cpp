#include "meta/screens/mall/questionnaire_view.h"

#include "engine/app/app.h"
#include "online/services/web_view/web_view_client.h"

void QuestionnaireView::OnClickConfirm() {
    if (IsClosed()) return;
    if (!_questionnaireUrl.empty()) GetScope().Need<App>().Get<WebViewClient>().ShowOrCreateWebview(_questionnaireUrl);
    Close();
}
