#include "engine/template/register_all.h"
#include "meta/meta_components.h"
#include "meta/screens/mall/mall_item_info_view.h"
#include "meta/screens/mall/mall_panel.h"
#include "meta/screens/mall/recharge_item.h"

void RegisterMallScreens(ComponentTypes& components, Handlers& handlers) {
    RegisterAll<CardPackInfoView, MallItem, MallItemInfoView, MallPanel, RechargeItem>(components, handlers);
}
