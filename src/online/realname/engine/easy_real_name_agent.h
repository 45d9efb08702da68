#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "engine/base/owner.h"
#include "engine/object/ref.h"
#include "engine/task/event.h"
#include "engine/task/task.h"
#include "online/realname/records/play_rules.h"
#include "online/realname/records/real_name_config.h"
#include "online/realname/records/real_name_wrapper.h"

class Object;
class Scope;

// Decides whether the current player may play and pay, keeps what is known of his identity in step with the server,
// and counts the play of minors. VantorRealName drives it; the windows listen to its events and to RealNameUiUtil.
class EasyRealNameAgent : public Owner {
public:
    struct Outcome {
        bool ok = false;
        std::string message;
    };
    struct FetchedRealName {
        RealNameAccount account;
        bool ok = false;
        int64_t birthUnix = PlayerBirthNameData::DefaultBirthUnix;
        uint32_t remainModifyTimes = 0;
    };
    struct PlayReport {
        int day = 0;  // Since the start of 2000.
        int playedSeconds = 0;
        float purchaseAmount = 0;
    };
    struct ChangedAge {
        int beforeAge = 0, nowAge = 0;
    };

    explicit EasyRealNameAgent(Scope& app);

    // Ready within 15 seconds: then with what this device knows, until the server has answered.
    Task<> Start();
    bool IsInit() const { return _startLogic; }

    // Every few seconds.
    void Update(int passSeconds);
    void OnApplicationPause(bool pauseStatus);
    void Destroy();

    PlayPermission CanPlay(std::optional<DateTime> now = {});
    PlayPermission CanPlayWithCADPA(std::optional<DateTime> now = {});  // With the game's age rating.
    PurchasePermission CanPurchase(float purchaseValue, bool showRealNameWindow);
    void AddPurchase(float purchaseValue, std::optional<DateTime> now = {});

    // Nothing is judged or counted while anyone pauses it, until he resumes it or ends.
    void PauseLogic(const Owner& by);
    void ResumeLogic(const Owner& by);
    bool IsPauseLogic() const;

    // What the player has typed. The answer is shown to him, too.
    Task<Outcome> VerifyRealNameInfo(std::string name, std::string personId, IdentifyType identifyType);

    // Of the current account.
    Task<Outcome> GetRealNameInfo(bool isShowMsg);
    void CheckCADPALimit(const Outcome& result, bool isCalledInternel);

    // Under which its messages and dialogs are shown.
    Ref<Object> ShowLoadingTransformParent, ShowLoadingRealNameParent;

    Event<> AdditionEvent, FakeTimeEvent, InitResultEvent, EnterPendingEvent;
    Event<Outcome> VerifyRealNameResultEvent;
    Event<int> RemindMinuteEvent;
    Event<FetchedRealName> GetRealNameEvent;
    Event<PlayReport> SetPlayTimePurchaseDataEvent, GetPlayTimePurchaseDataEvent;
    Event<ChangedAge> ChangeRealNameEvent;

private:
    Scope& _app;
    bool _startLogic = false;
    std::vector<OwnerRef> _pausedBy;
};
