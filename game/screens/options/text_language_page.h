#pragma once

#include "game/screens/options/preview_page.h"
#include "game/screens/options/widgets/option_choice_item.h"

namespace mirelane {

/// The language, and how the story's text comes and looks. Row 0 has the slider of the speed, row 2 that of
/// the window. The selectors are the colour of read lines, an option that our page has no row for, and
/// readings.
class TextLanguagePage final : public PreviewPage {
public:
    TextLanguagePage() { tabIndex = 1; }

    /// The buttons for the language, on a row of their own.
    Ref<OptionChoiceItem> languageChoice;
    /// The player comes back from a change of the language, and finds the cursor where it was.
    bool openOnLanguage = false;

    void OnMessageSpeedChanged(float speed);
    /// The language's place among the `OptionValues`.
    void OnMessageValueChanged(int place);
    void OnTextColourChanged(int on);
    void OnMessageFlagChanged(int on);
    void OnMarkupKeepChanged(int on);

    void RefreshAll() override;
    void Show(float seconds) override;
    /// The language stays, as does the option without a row.
    void ResetToDefaults() override;
    void UpdatePage(float deltaTime) override;
    void OnActivate() override;
    void Awake() override;
    void Start() override;
    static void Describe(Description& d);

private:
    void RefreshMessageSpeed();
    void RefreshLanguageChoice();
    void RefreshTextColour();
    void RefreshMessageFlag();
    void RefreshMarkupKeep();
    void RefreshAutoWait() { preview->ReadAutoWait(); }
    /// Shows a setting on a selector, and answers it.
    bool ShowOnSelector(int selector, const std::string& key);
    void TurnToLanguage();
};

}  // namespace mirelane
