#pragma once

#include <string>

#include "engine/ui/text/label.h"
#include "view/ui/framework/screens/ui_view_base.h"

// What a resource of the stock is good for, and how much of it there can be.
class UIResourceIntroduce : public UIViewBase {
public:
    Ref<Label> title, text;

    void SetResourceInfo(const std::string& key);

    RECORD_OF_BASE(UIResourceIntroduce, UIViewBase, title, text)

private:
    void Refresh(const std::string& key) const;
};
