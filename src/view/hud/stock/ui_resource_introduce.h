#pragma once

#include <string>

#include "engine/ui/text/label.h"
#include "view/ui/framework/screens/ui_view_base.h"

// Shows what a resource is good for, and how much of it the player can have.
class UIResourceIntroduce : public UIViewBase {
public:
    Ref<Label> title, text;

    void SetResourceInfo(const std::string& key);

    RECORD_OF_BASE(UIResourceIntroduce, UIViewBase, title, text)

private:
    void Refresh(const std::string& key) const;
};
