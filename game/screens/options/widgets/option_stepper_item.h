#pragma once

#include <string>
#include <vector>

#include "engine/interface/image.h"
#include "game/screens/common/text_by_key.h"
#include "game/screens/options/widgets/option_arrows_item.h"

namespace mirelane {

/// Steps through a list of ids, and shows a picture for each. A fresh press goes round the ends; one that is
/// held stops there.
class OptionStepperItem final : public OptionArrowsItem {
public:
    /// The pictures to choose from, by id.
    std::vector<Ref<Sprite>> sprites;
    /// Only a shadow while the player is elsewhere. It needs a view.
    Ref<Image> valueImage;
    /// Optional: says in words what the picture shows, by the key of each id.
    Ref<TextByKey> caption;
    std::vector<std::string> captionKeys;
    /// With the id that is shown: after a step of the player's, and when the middle is taken.
    Event<int> valueChanged, valueConfirmed;

    const std::vector<int>& GetIds() const { return ids; }
    /// The first id without a picture ends the list. What is shown stays.
    void SetIds(std::vector<int> newIds);
    int Count() const { return static_cast<int>(ids.size()); }
    int GetPosition() const { return position; }
    /// Sets the place in the list, and tells nobody.
    void SetPosition(int place);
    void Refresh(bool notify);

    bool StepBack(UiButtonItem& part, UiEventKind code) { return PressArrow(part, -1, code); }
    bool StepForward(UiButtonItem& part, UiEventKind code) { return PressArrow(part, 1, code); }
    bool PressMiddle(UiEventKind code);

    bool OnPress(const UiItemEventRecord& event) override;
    void Highlight() override;
    void Unhighlight() override;
    void Awake() override;
    static void Describe(Description& d);

private:
    void Move(int direction, bool fresh) override;

    std::vector<int> ids;
    int position = 0;
};

}  // namespace mirelane
