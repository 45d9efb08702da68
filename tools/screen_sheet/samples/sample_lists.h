#pragma once

#include <map>
#include <string_view>

class Object;

inline constexpr const char* WidestName = "﷽﷽﷽﷽﷽﷽";  // The widest name that a player can choose.

// The functions that fill screens with sample data, by key. "mail_panel:empty" is the mail_panel without mails.
using SampleList = std::map<std::string_view, void (*)(Object& screen)>;

// Each function returns the samples for one group of screens.
SampleList AccountSamples(), BattleCardSamples(), BondSamples(), BossSamples(), BoxSamples(), BuildingHudSamples(),
    CardsSamples(), ChoiceSamples(), DialogSamples(), EndlessSamples(), EndSamples(), HeroesSamples(), HintSamples(),
    LettersSamples(), LevelsSamples(), MallSamples(), MenuWidgetSamples(), PageSamples(), PaymentSamples(),
    PlacingSamples(), PlayersSamples(), PrivacySamples(), ProgressSamples(), RealNameSamples(), RewardSamples(),
    RoomHudSamples(), RoomsSamples(), SettingsSamples(), StartSamples(), StatusSamples(), StorySamples(), ToolSamples(),
    WidgetsSamples(), WindowSamples();
