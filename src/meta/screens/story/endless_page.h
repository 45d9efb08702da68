#pragma once

#include "engine/ui/controls/button.h"
#include "engine/ui/text/label.h"
#include "meta/roads/kept_run.h"
#include "online/player/story/endless_data_manager.h"
#include "view/ui/framework/screens/eui_base_view.h"

// Between the levels of an endless run, in the menu and after a won one: what the run has come to, buffs to buy, and
// the way on.
class EndlessPage : public EUIBasePanel {
public:
    Ref<Label> titleText, moneyText, killText, introText;
    Ref<Object> offerHolder, buffHolder, abandonButton;

    // Null before there is one. Its offers are shown between its levels only.
    void ShowRun(const EndlessSavingDao* run);

    void OnClickNext();
    void OnClickAbandon();
    void OnClickLeave();

    RECORD_OF_BASE(EndlessPage, EUIBasePanel, titleText, moneyText, killText, introText, offerHolder, buffHolder,
                   abandonButton)
    HANDLERS(EndlessPage, OnClickAbandon, OnClickLeave, OnClickNext)

private:
    void OnAwake() override;

    Task<> FindRun(EndlessDataManager& endless);
    Task<> TryToGoOn(EndlessDataManager& endless);  // When its level has not been read before.
    void Refresh(EndlessDataManager& endless);
    void AddOffer(size_t place, const EndlessSavingDao& run);

    KeptRun _level = {KeptRun::State::Unreadable};  // The one under way, once it has been read.
};
