#pragma once

#include "engine/ui/core/image.h"

// The army's bar: a button for all soldiers, one for each group, and one for each kind of tower of the player.
class BattleGroupBtnList : public Component {
public:
    Ref<Image> CancelImage, DetailImage;  // A drag can also end here: it is cancelled, or shows details.
    Ref<Object> ContentHolder;

    void UpdateButtonList();

    RECORD(BattleGroupBtnList, CancelImage, DetailImage, ContentHolder)

private:
    void Created() override;
    void Started() override { UpdateButtonList(); }
    void AddSoldiers(const char* key, int groupId);

    int _count = -1;  // The number of groups and kinds of towers that are shown.
};
