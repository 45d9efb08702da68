#pragma once

#include <vector>

#include "engine/task/task.h"
#include "meta/screens/mall/mall_item.h"
#include "view/ui/widgets/lists/list_notice.h"
#include "view/ui/widgets/tabs/docker_button_group.h"

class Store;

class MallPanel : public EUIBasePanel {
public:
    Ref<Object> tabs, dailyStore, dailyStoreHolder, regularHolder, freeNote;
    Ref<ListNotice> notice;

    void SetSelectIndex(int index) { _dockerGroup.SetCurrentSelectIndex(index); }
    const std::vector<Ref<MallItem>>& GetMallItems() const { return _mallItems; }

    RECORD_OF_BASE(MallPanel, EUIBasePanel, tabs, dailyStore, dailyStoreHolder, regularHolder, freeNote, notice)

private:
    void OnAwake() override;
    void Updated() override;

    Task<> Fetch();
    void UpdateItemList();
    void UpdateMallItemList();
    void UpdateRechargeItemList();

    Store* _store = nullptr;
    DockerButtonGroup _dockerGroup;
    std::vector<Ref<MallItem>> _mallItems;
};
