#pragma once

#include <algorithm>
#include <string>
#include <string_view>
#include <vector>

#include "engine/scene/component.h"
#include "game/foundation/prelude.h"

namespace mirelane {

/// Texts by number, set up in the scene. A number outside of them reads as an empty text and takes none.
class TextSlotList final : public Component {
public:
    static constexpr std::size_t leastCount = 9;

    std::vector<std::string> texts;
    int top = -1;  // the highest number in use

    std::string GetText(int index) const { return Has(index) ? At(texts, index) : std::string(); }
    void SetText(int index, std::string_view text) {
        if (Has(index)) At(texts, index) = text;
    }
    void RaiseTop(int index) { top = std::max(top, index); }
    void ResetTop() { top = -1; }

    /// Raises an error when the scene gave it too few texts.
    void Validate() const;
    void Awake() override { Validate(); }
    static void Describe(Description& v);

private:
    bool Has(int index) const { return index >= 0 && index < std::ssize(texts); }
};

}  // namespace mirelane
