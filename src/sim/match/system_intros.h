#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "sim/building/building_events.h"
#include "sim/core/controller_basic.h"
#include "sim/data/rows/tableless_rows.h"
#include "sim/save/model_basic.h"

class Cues;
class MatchTables;

struct SystemIntroArg {
    std::string key;
};
struct ON_SYSTEM_INTRO_RAISED : EventWith<SystemIntroArg> {};

// Enemies will come soon. Only tests raise this event.
struct ON_ENEMY_GENERATE_ALERT : EventWithout {};

struct SystemIntroModelDao {
    std::vector<std::string> triggerdSystemList;  // The keys of the raised introductions, the oldest first.
    RECORD(SystemIntroModelDao, triggerdSystemList)
};

// The panels that explain parts of the game, and a record of those that this run has already raised.
class SystemIntroModel : public ModelBasic<SystemIntroModelDao> {
public:
    explicit SystemIntroModel(Scope& match) : ModelBasic(match, "save.json", "system_model") {}

    // Sets the introductions and the events that raise them. Only tests call this: the game has no introductions.
    void Supply(std::vector<SystemIntroConfig> intros, std::vector<SystemDetectConfig> moments);

    const SystemIntroConfig* GetSystemIntroConfigByKey(std::string_view key) const;  // Null for an unknown key.
    const std::vector<SystemDetectConfig>& Moments() const { return _moments; }

    bool HasRaisedIntro(std::string_view key) const;
    void SetTriggered(std::string_view key);

private:
    void OnSyncSave() override;

    std::vector<SystemIntroConfig> _intros;
    std::vector<SystemDetectConfig> _moments;
};

// Raises ON_SYSTEM_INTRO_RAISED when an event calls for an introduction that this run has not had yet.
class SystemIntroController : public ControllerBasic {
public:
    explicit SystemIntroController(Scope& match);

private:
    void Detect(SystemDetectTriggerType type, std::string_view subject = {});
    void RaiseSystemIntro(const std::string& key);

    const MatchTables& _tables;
    SystemIntroModel& _model;
    Cues& _cues;
};
