#pragma once

#include <memory>

#include "engine/tasks/task.h"
#include "game/platform/saves/i_save_flow_step.h"
#include "game/ui/screen_base.h"

namespace mirelane {

class NoticeRequest;

/// Carries out one save or load while its window is open, and says so when it went wrong.
class MessageWindowView final : public ScreenBase {
public:
    /// Tells the player to wait. The view steps it, and closes it when the work is over. May be null.
    using Notice = std::shared_ptr<NoticeRequest>;

    static constexpr int sortOrder = 16;  // of its window: no question can be answered meanwhile

    // The window stays for `seconds` at least, so that the notice can be read.
    void SetupSave(int slot, float seconds, Notice wait) { Begin(Operation::SaveSlot, slot, seconds, wait); }
    void SetupLoad(int slot, float seconds, Notice wait) { Begin(Operation::LoadSlot, slot, seconds, wait); }
    void SetupSaveSystemData(float seconds, Notice wait) {
        Begin(Operation::SaveSystemData, -1, seconds, wait);
    }
    void SetupLoadSystemData(float seconds, Notice wait) {
        Begin(Operation::LoadSystemData, -1, seconds, wait);
    }
    // The same, as the window's service calls them.
    void RequestSave(int slot, float seconds, Notice wait) { SetupSave(slot, seconds, wait); }
    void RequestLoad(int slot, float seconds, Notice wait) { SetupLoad(slot, seconds, wait); }
    void RequestSystemSave(float seconds, Notice wait) { SetupSaveSystemData(seconds, wait); }
    void RequestMode3(float seconds, Notice wait) { SetupLoadSystemData(seconds, wait); }

    /// The indicator on the same object; may be null.
    Ref<ISaveFlowStep> GetStepComponent() const { return indicator; }
    Ref<ISaveFlowStep> GetStepListener() const { return indicator; }
    /// The slot was written, or read and found good, whatever became of the system data.
    bool IsSlotDone() const { return slotDone; }

    void Awake() override;
    void Step(float deltaTime) override;
    void OnDestroy() override { CloseRequest(); }
    static void Describe(Description& d);

private:
    enum class Operation { SaveSlot, LoadSlot, SaveSystemData, LoadSystemData };

    void Begin(Operation operation, int slot, float minimumTime, Notice wait);
    Task<> Run(Operation operation, int slot, float minimumTime);
    Task<bool> CarryOut(Operation operation, int slot);
    const std::string& ErrorKeyOf(Operation operation) const;
    void CloseRequest();

    std::array<std::string, 2> errorTextKeys;  // of loads and of saves
    std::string systemDataErrorKey;            // the slot was saved, but not the system data
    Ref<ISaveFlowStep> indicator;
    Notice request;
    bool slotDone = false;
    Task<> run;
};

}  // namespace mirelane
