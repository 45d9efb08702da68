/*
 * Declares a node for one resource request and a list component that refers to such a node. Both
 * click handlers of the node lead to the same reply method and differ only in the flag they pass.
 */
#pragma once

#include "engine/ui/controls/button.h"
#include "engine/ui/text/label.h"
#include "sim/match/resource_exchange.h"
#include "view/ui/widgets/basic/progress_bar.h"

// A player's request for resources, and the answers to it.
class ResourceExchangeRequestNode : public Component {
public:
    Ref<Image> PlayerIcon;
    Ref<Label> TitleText, RequestText;
    // The leading `::` reaches the widget type, because the member of the same name hides it
    // inside this class.
    Ref<::ProgressBar> ProgressBar;  // Shows the time since the request.
    Ref<Object> AnswerStateHolder;
    Ref<Button> BtnRefuse, BtnAccept;

    void Init(const AskForResourceRecord& record);
    void OnClickAccept() { Reply(true); }
    void OnClickRefuse() { Reply(false); }

    RECORD(ResourceExchangeRequestNode, PlayerIcon, TitleText, RequestText, ProgressBar, AnswerStateHolder, BtnRefuse,
           BtnAccept)
    HANDLERS(ResourceExchangeRequestNode, OnClickAccept, OnClickRefuse)

private:
    void ShowRequest() const;
    void ShowAnswers();
    void Reply(bool give) const;

    AskForResourceRecord _record;
    size_t _answersShown = 0;
};

class ResourceExchangeRquestList : public Component {
    void Updated() override;

    Ref<ResourceExchangeRequestNode> _node;
};
