#pragma once

#include <list>

#include "game/foundation/singleton.h"
#include "game/ui/ui_page.h"

namespace mirelane {

/// A window that screens open by name.
struct WindowRecord : UiPageOptions {
    std::string name;

    static void Describe(auto& v) {
        UiPageOptions::Describe(v);
        v.Field("name", &WindowRecord::name);
    }
};

/// Opens windows as pages and closes them: when it is told to, or when a window says that it isn't open any
/// more. A window that can't be built takes the cover away that was laid for it, and gives the menus their
/// input back. The static entries do nothing, or answer null, without a registry.
class WindowRegistry final : public SingletonBehaviour<WindowRegistry> {
public:
    /// Of several with one name the first counts.
    std::vector<WindowRecord> records;

    /// Called with the window's object: when its content is there, and when it is closed.
    using Callback = std::function<void(GameObject&)>;

    /// Has the window's bundle loaded ahead of use.
    static void Preload(std::string_view name);
    static void PreloadRecord(const WindowRecord& record) { record.Load(); }
    /// Null for an unknown name.
    static Ref<UiPage> Open(std::string_view name, int sortOrder, Callback built = {}, Callback closed = {});
    /// Opens another prefab out of the same asset.
    static Ref<UiPage> OpenVariant(std::string_view name, std::string prefabName, int sortOrder,
                                   Callback built = {}, Callback closed = {});
    static Ref<UiPage> OpenWindow(const UiPageOptions& options, int sortOrder, Callback built = {},
                                  Callback closed = {});

    static void CloseWindow(const Ref<UiItemGroup>& window);
    /// Closes a window, also one that is still being built. Either way menu input is on afterwards.
    static void ClosePageWindow(const Ref<UiPage>& page);
    // Windows go by the class of their group, and can be found some frames after they were asked for.
    static Ref<UiItemGroup> FindOpenWindow(std::string_view className);
    static Ref<UiItemGroup> FindOpen(std::string_view className) { return FindOpenWindow(className); }
    static void Close(std::string_view className);

    /// One was asked for and is not shown yet, which lasts as long as its bundle loads. Meanwhile the menus
    /// hear nothing and the story rests.
    static bool IsWindowComing();

    /// Hears the sort order of each window that can't be built, once its cover has gone.
    std::function<void(int sortOrder)> failedCallback;
    /// For a window that was withdrawn because it came without its content.
    static void TellOfFailure(int sortOrder);

    /// Once a frame: closes those that aren't open any more.
    void CloseFinished();

    void Awake() override { CheckInstance(); }
    void OnDestroy() override;

    static void Describe(auto& v) { v.Field("records", &WindowRegistry::records); }

private:
    struct Request {
        Ref<UiPage> page;
        bool withdrawn = false;
    };

    static const WindowRecord* FindRecord(std::string_view name);
    /// Lists the window as soon as its page is open.
    Task<> OpenAsync(Ref<UiPage> page, Callback closed);

    std::list<Request> requests;  // of those that aren't listed yet
    std::vector<Ref<UiItemGroup>> openWindows;
};

}  // namespace mirelane
