#pragma once

#include <map>
#include <string_view>

class Object;

// Gives a screen that was just made from its template what the game would: a question, a list, a model. One whose
// template says all needs no sample. "mail_panel:empty" is another state of mail_panel.
using SampleList = std::map<std::string_view, void (*)(Object& screen)>;

// The samples of each folder, in a file of its own.
SampleList AccountSamples(), BattleCardSamples(), BondSamples(), BossSamples(), BoxSamples(), BuildingHudSamples(),
    CardsSamples(), ChoiceSamples(), DialogSamples(), EndlessSamples(), EndSamples(), HeroesSamples(), HintSamples(),
    LettersSamples(), LevelsSamples(), MallSamples(), MenuWidgetSamples(), PageSamples(), PaymentSamples(),
    PlacingSamples(), PlayersSamples(), PrivacySamples(), ProgressSamples(), RealNameSamples(), RewardSamples(),
    RoomHudSamples(), RoomsSamples(), SettingsSamples(), StartSamples(), StatusSamples(), StorySamples(), ToolSamples(),
    WidgetsSamples(), WindowSamples();
