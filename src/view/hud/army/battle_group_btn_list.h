#pragma once

#include "engine/ui/core/image.h"

// The army's bar: a button for all soldiers, for each group, and for each kind of tower.
class BattleGroupBtnList : public Component {
public:
    Ref<Image> CancelImage, DetailImage;  // Drop targets: one cancels the drag, one shows details.
    Ref<Object> ContentHolder;

    void UpdateButtonList();

    RECORD(BattleGroupBtnList, CancelImage, DetailImage, ContentHolder)

private:
    void Created() override;
    void Started() override { UpdateButtonList(); }
    void AddSoldiers(const char* key, int groupId);

    int _count = -1;
};
