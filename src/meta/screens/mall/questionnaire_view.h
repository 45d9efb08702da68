#pragma once

#include <string>
#include <utility>

#include "view/ui/framework/screens/eui_base_view.h"

class QuestionnaireView : public EUIBaseView {
public:
    void Init(std::string url) { _questionnaireUrl = std::move(url); }

    void OnClickConfirm();

    RECORD_OF_BASE(QuestionnaireView, EUIBaseView)
    HANDLERS(QuestionnaireView, OnClickConfirm)

private:
    std::string _questionnaireUrl;
};
