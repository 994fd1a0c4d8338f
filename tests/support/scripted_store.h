/*
 * Answers the game's questions to a store from plain fields that the test fills in, and records in
 * others what the game did. Names of actions and action sets share one list, and a handle is a
 * place in that list plus one, which leaves 0 for names the store doesn't know. Controllers are
 * numbered in the same way by their place in the vector.
 */
#pragma once

#include <algorithm>
#include <map>
#include <set>
#include <utility>

#include "engine/app/application.h"
#include "engine/base/errors.h"

/// A store client that does what the test says:
///
///     ScriptedStore& store = ScriptedStore::Install();
///     store.controllers = {{.pressed = {"Confirm"}}};
class ScriptedStore : public engine::StoreClient {
public:
    struct Controller {
        std::set<std::string, std::less<>> pressed;                  // names of digital actions
        std::map<std::string, std::vector<std::int32_t>> origins{};  // by the same names
    };

    std::string failure;  // the error that `Start` raises, if any
    std::string language = "english";
    bool controllersStart = true;
    std::vector<Controller> controllers;
    std::set<std::string, std::less<>> unknownNames;  // of actions and action sets
    std::map<std::int32_t, std::string> glyphs;       // paths by origin
    std::map<std::int32_t, std::string> padGlyphs;    // and by pad button

    int callbacksRun = 0;
    bool running = false;
    std::function<void(std::string_view)> warn;
    Handle activeSet = 0;

    /// Stays until the test's end.
    static ScriptedStore& Install() {
        auto store = std::make_unique<ScriptedStore>();
        // Taken before the move, which leaves the pointer empty. The object itself stays where it
        // is, so the reference holds for as long as `application.store` keeps it.
        ScriptedStore& installed = *store;
        engine::application.store = std::move(store);
        return installed;
    }

    void Start() override {
        if (!failure.empty()) throw engine::Error(failure);
        running = true;
    }
    void Stop() override { running = false; }
    void RunCallbacks() override { ++callbacksRun; }
    void SetWarningHook(std::function<void(std::string_view)> hook) override { warn = std::move(hook); }
    std::string GameLanguage() override { return language; }

    bool StartControllers() override { return controllersStart; }
    std::vector<Handle> Controllers() override {
        std::vector<Handle> handles(controllers.size());
        for (std::size_t i = 0; i < handles.size(); ++i) handles[i] = i + 1;
        return handles;
    }
    Handle FindActionSet(std::string_view name) override { return Find(name); }
    Handle FindDigitalAction(std::string_view name) override { return Find(name); }
    void ActivateActionSet(Handle, Handle set) override { activeSet = set; }
    DigitalAction ReadDigitalAction(Handle controller, Handle action) override {
        // One is taken off both handles to get back the places. Handle 0 fits no place, so `at`
        // throws instead of saying "not pressed".
        return {controllers.at(controller - 1).pressed.contains(names.at(action - 1)), 1};
    }
    std::vector<std::int32_t> ActionOrigins(Handle controller, Handle, Handle action) override {
        // Action 0 has no name to look up, so it is answered first.
        return action ? controllers.at(controller - 1).origins[names.at(action - 1)]
                      : std::vector<std::int32_t>();
    }
    std::string GlyphOfOrigin(std::int32_t origin) override { return glyphs[origin]; }
    std::string GlyphOfPadButton(std::int32_t button) override { return padGlyphs[button]; }

private:
    Handle Find(std::string_view name) {
        if (name.empty() || unknownNames.contains(name)) return 0;
        const auto known = std::find(names.begin(), names.end(), name);
        // Worked out before the name is added, as growing the vector would make the iterator
        // invalid. With one name known, a new one gets index 1 and handle 2, and the same 2 when
        // it is asked for again.
        const auto index = static_cast<Handle>(known - names.begin());
        if (known == names.end()) names.emplace_back(name);
        return index + 1;
    }

    std::vector<std::string> names;
};
