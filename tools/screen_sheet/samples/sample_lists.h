#pragma once

#include <map>
#include <string_view>

class Object;

// Functions that fill a newly created screen with sample data, by template. A screen without data needs none. A key
// like "mail_panel:empty" names another state of mail_panel.
using SampleList = std::map<std::string_view, void (*)(Object& screen)>;

// The samples of each folder of screens, each in its own file.
SampleList AccountSamples(), BattleCardSamples(), BondSamples(), BossSamples(), BoxSamples(), BuildingHudSamples(),
    CardsSamples(), ChoiceSamples(), DialogSamples(), EndlessSamples(), EndSamples(), HeroesSamples(), HintSamples(),
    LettersSamples(), LevelsSamples(), MallSamples(), MenuWidgetSamples(), PageSamples(), PaymentSamples(),
    PlacingSamples(), PlayersSamples(), PrivacySamples(), ProgressSamples(), RealNameSamples(), RewardSamples(),
    RoomHudSamples(), RoomsSamples(), SettingsSamples(), StartSamples(), StatusSamples(), StorySamples(), ToolSamples(),
    WidgetsSamples(), WindowSamples();
