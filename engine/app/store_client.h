#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

/// The client of the store that sold the game. This one stands in where there is none: it starts, speaks the
/// system's language and knows no controllers. Another is put into `application.store`.
class StoreClient {
public:
    virtual ~StoreClient() = default;

    /// A client that can't start raises an error; then the game must not run.
    virtual void Start() {}
    virtual void Stop() {}
    /// Every frame; what the client has to say is said inside this call.
    virtual void RunCallbacks() {}
    virtual void SetWarningHook(std::function<void(std::string_view warning)>) {}
    /// Such as "english", "japanese", "schinese" or "tchinese".
    virtual std::string GameLanguage();

    // Controllers, by the client's own handles. None of these fails: what is unknown is 0 or empty.
    using Handle = std::uint64_t;
    static constexpr Handle everyController = ~Handle{0};
    struct DigitalAction {
        std::uint8_t pressed = 0, active = 0;
    };
    virtual bool StartControllers() { return true; }
    virtual void WatchControllers() {}
    /// 16 at most.
    virtual std::vector<Handle> Controllers() { return {}; }
    virtual Handle FindActionSet(std::string_view) { return 0; }
    virtual Handle FindDigitalAction(std::string_view) { return 0; }
    virtual void ActivateActionSet(Handle /*controller*/, Handle /*set*/) {}
    virtual DigitalAction ReadDigitalAction(Handle /*controller*/, Handle /*action*/) { return {}; }
    /// The controller's buttons that do this; 8 at most.
    virtual std::vector<std::int32_t> ActionOrigins(Handle /*controller*/, Handle /*set*/,
                                                    Handle /*action*/) {
        return {};
    }
    /// The path of a PNG that shows the button.
    virtual std::string GlyphOfOrigin(std::int32_t) { return {}; }
    /// The same for a button of the common pad.
    virtual std::string GlyphOfPadButton(std::int32_t) { return {}; }
};

}  // namespace engine
