/*
 * Runs one save or load as a coroutine and keeps the player informed meanwhile. Begin stores the
 * notice and starts Run, which shows the indicator, awaits CarryOut, closes the notice and tells
 * of a failure. Step has to keep coming, because it advances the indicator and the notice whose
 * states Run waits for.
 */
#include "game/platform/message_window_view.h"

#include "engine/tasks/waits.h"
#include "game/message/notice/notice_request.h"
#include "game/platform/saves/save_manager.h"
#include "game/platform/saves/system_data_saver.h"

namespace mirelane {

static const Registered<MessageWindowView> registeredMessageWindowView;

void MessageWindowView::Describe(Description& d) {
    d.Field("errorTextKeys", &MessageWindowView::errorTextKeys);
    d.Field("systemDataErrorKey", &MessageWindowView::systemDataErrorKey);
}

void MessageWindowView::Awake() {
    ScreenBase::Awake();
    indicator = GetComponent<ISaveFlowStep>();
}

void MessageWindowView::Step(float deltaTime) {
    if (indicator) indicator->Step(deltaTime);
    if (request) request->Update();
}

void MessageWindowView::Begin(Operation operation, int slot, float minimumTime, Notice wait) {
    request = std::move(wait);
    run = Run(operation, slot, minimumTime);
}

void MessageWindowView::CloseRequest() {
    // Empties the member before disposing, so that a later call, such as the one from OnDestroy,
    // finds nothing left to close.
    if (request) std::exchange(request, nullptr)->Dispose();
}

Task<> MessageWindowView::Run(Operation operation, int slot, float minimumTime) {
    constexpr float fade = NoticeRequest::usualFade;
    // System data without changes needs no write: the notice is closed and the window ends at
    // once.
    if (operation != Operation::SaveSystemData || SystemDataSaver::HasChanges()) {
        co_await NextFrame();  // the window's first
        // Begun before the indicator is shown, so that the work and the fade run side by side.
        const Task<bool> work = CarryOut(operation, slot);
        if (indicator) indicator->Show(fade);
        co_await Until([this] { return !indicator || indicator->IsShown(); });
        const float start = Clock::Now();
        const bool succeeded = co_await work;
        if (succeeded) {
            // Counted from when the indicator was fully shown. With a minimum of 1 second and work
            // that ends 0.4 seconds after that, 0.6 seconds are left to wait. A failure skips this
            // wait.
            co_await Until([&] { return Clock::Now() - start >= minimumTime; });
            if (request) request->OnProgress(fade);
            co_await Until([this] { return !request || !request->IsActive(); });
        }
        CloseRequest();
        if (indicator) indicator->Hide(fade);
        // One above this window's own order, so that the message isn't covered by it.
        if (!succeeded) co_await AskPlayer(*this, NoticeKind::Confirm, ErrorKeyOf(operation), sortOrder + 1);
        co_await Until([this] { return !indicator || !indicator->IsHiding(); });
    }
    CloseRequest();
    busy = false;  // the window closes
}

Task<bool> MessageWindowView::CarryOut(Operation operation, int slot) {
    switch (operation) {
        case Operation::SaveSlot:
            SaveApi::SaveSlot(slot);
            co_await Until([] { return !SaveApi::IsBusy(); });
            // Read before the listing starts, since that is an operation of its own on the same
            // SaveApi.
            slotDone = SaveApi::GetStatus() == 0;
            SaveApi::StartListing();  // the list has changed, whatever became of the save
            co_await Until([] { return !SaveApi::IsBusy(); });
            if (!slotDone) co_return false;
            // A slot that was written is followed by the system data. Should that fail, slotDone
            // stays true, and ErrorKeyOf can tell the two failures apart.
            [[fallthrough]];
        case Operation::SaveSystemData: co_return co_await SystemDataSaver::SaveAsync();
        case Operation::LoadSlot:
            SaveApi::LoadSlot(slot);
            co_await Until([] { return !SaveApi::IsBusy(); });
            slotDone = SaveApi::GetStatus() == 0;
            co_return slotDone;
        case Operation::LoadSystemData: break;
    }
    SystemDataSaver::StartLoad();
    co_await Until([] { return !SystemDataSaver::IsBusy(); });
    co_return SystemDataSaver::WhatWasFound() == SystemDataSaver::Found::Settings;
}

const std::string& MessageWindowView::ErrorKeyOf(Operation operation) const {
    if (operation == Operation::LoadSlot || operation == Operation::LoadSystemData) return errorTextKeys[0];
    // A slot saved without its system data gets the special text if a key is set for it; other
    // failed saves get the general one.
    return slotDone && !systemDataErrorKey.empty() ? systemDataErrorKey : errorTextKeys[1];
}

}  // namespace mirelane
