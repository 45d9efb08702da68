#pragma once

#include <functional>
#include <utility>
#include <vector>

#include "view/ui/framework/screens/eui_base_view.h"

struct HeroConfig;

// Here the player chooses the leader for his next match. The choice counts even if he does not confirm it.
class ChangeHeroView : public EUIBaseView {
public:
    Ref<Object> ContentHolder;

    void Init(std::function<void()> onConfirm) { _onConfirmAction = std::move(onConfirm); }

    void OnClickTab(int index);
    void OnClickConfirm();

    RECORD_OF_BASE(ChangeHeroView, EUIBaseView, ContentHolder)
    HANDLERS(ChangeHeroView, OnClickConfirm)

private:
    void OnAwake() override;
    void MarkSelected() const;

    std::vector<const HeroConfig*> _heroes;  // The player's own heroes first.
    std::function<void()> _onConfirmAction;
};
