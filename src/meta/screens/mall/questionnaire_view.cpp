#include "meta/screens/mall/questionnaire_view.h"

#include "meta/windows/pages/linked_page.h"

void QuestionnaireView::OnClickConfirm() {
    if (IsClosed()) return;
    if (!_questionnaireUrl.empty()) OpenLinkedPage(GetScope(), _questionnaireUrl);
    Close();
}
