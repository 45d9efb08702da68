#pragma once

#include <cstdint>
#include <string_view>
#include <vector>

#include "engine/time/beat.h"
#include "engine/ui/core/image.h"
#include "engine/ui/text/label.h"

class DamageRecordItem : public Component {
public:
    Ref<Image> Icon;
    Ref<Label> NameText, DamageText;

    void Init(std::string_view key, int64_t damage);

    RECORD(DamageRecordItem, Icon, NameText, DamageText)
};

// Lists the damage that each type of soldier and building has dealt in the match, the highest first.
class DamageRecordPanel : public Component {
public:
    Ref<Object> Content;

    void RefreshDamageList();

    RECORD(DamageRecordPanel, Content)

private:
    void Updated() override;

    std::vector<Ref<DamageRecordItem>> _uiList;
    Beat _updates;
};
