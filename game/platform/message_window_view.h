#pragma once

#include "game/message/notice/notice_request.h"
#include "game/ui/controller_group.h"
#include "game/ui/screen_base.h"

namespace mirelane {

/// Shows that a save or a load is under way.
struct ISaveFlowStep {
    virtual ~ISaveFlowStep() = default;
    virtual void Show(float fadeSeconds) = 0;
    virtual void Hide(float fadeSeconds) = 0;
    virtual void Step(float deltaTime) = 0;
    virtual bool IsShown() = 0;
    virtual bool IsHiding() = 0;
};

/// Carries out one save or load while its window is open, and says so when it went wrong.
class MessageWindowView final : public ScreenBase {
public:
    enum class Operation { None, SaveSlot, LoadSlot, SaveSystemData, LoadSystemData };

    struct Request {
        Operation operation = Operation::None;
        int slot = -1;
        float minimumTime = 0;  // seconds that the window stays at least, so that it can be read
        std::shared_ptr<NoticeRequest> notice{};  // closed when all went well
    };
    void Begin(Request request) { run = Run(std::move(request)); }

    void Awake() override;
    void Step(float deltaTime) override;
    static void Describe(Description& d);

private:
    Task<> Run(Request request);
    Task<bool> CarryOut(Request request);

    std::array<std::string, 2> errorTextKeys;  // of loads and of saves
    Ref<ISaveFlowStep> indicator;
    Task<> run;
};

/// The window's group.
class UiScreenG final : public ControllerGroup<MessageWindowView> {};

/// Opens that window. Each answers the window's page, null without a service or a window.
class MessageWindowService final : public SingletonBehaviour<MessageWindowService> {
public:
    std::string bundleName = "windows", windowName = "saving";

    static Ref<UiPage> Show(MessageWindowView::Request request);

    void Awake() override { CheckInstance(); }
    static void Describe(Description& d);
};

}  // namespace mirelane
