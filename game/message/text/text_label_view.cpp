/*
 * Keeps a changeable state for each visible letter and writes all of them into the label's mesh on
 * every late update. SetText hands the text to the label and rebuilds the states from its records;
 * Start does so only if there are none yet, then registers for the updates. ApplyCharacterStates
 * lets the hook change a state first, then has it transform the corners as they were laid out,
 * faded by the parent's view.
 */
#include "game/message/text/text_label_view.h"

#include "engine/base/text.h"

namespace mirelane {
namespace {

const Registered<TextLabelView> registeredTextLabelView;

constexpr int lateGroup = 3;

// The clamp comes before the cast, so a factor above 1 or below 0 can't wrap the byte around.
std::uint8_t Faded(std::uint8_t alpha, float by) {
    return static_cast<std::uint8_t>(Clamp(static_cast<float>(alpha) * by, 0.0f, 255.0f));
}

}  // namespace

void DisplayObjectState::ApplyColourBytes(std::span<const Vertex> plain, std::span<Vertex> shown,
                                          float opacity) const {
    constexpr int nearlyWhite = 250;
    const Color32 own = Color32::From(colour);
    for (std::size_t i = 0; i < plain.size(); ++i) {
        const Color32 laidOut = plain[i].colour;
        // White stands for a letter that the markup left uncoloured, so a markup colour with all
        // channels at 250 or more is replaced as well.
        const bool isWhite = std::min({laidOut.r, laidOut.g, laidOut.b}) >= nearlyWhite;
        Vertex& vertex = shown[i];
        // Each pass starts from the laid out corner, or the movement would add up from frame to
        // frame.
        vertex = plain[i];
        vertex.position = rotation * (plain[i].position * scale) + offset;
        if (isWhite) vertex.colour = own;
        // An alpha of 255 with a state at 0.5 gives 127, and an opacity of 0.5 then makes it 63,
        // as each step cuts off the fraction.
        vertex.colour.a = Faded(Faded(laidOut.a, colour.a * alphaFactor), opacity);
    }
}

void TextLabelView::SetText(std::string text) {
    label->SetText(std::move(text));
    RebuildCharacterStates();
}

void TextLabelView::RebuildCharacterStates() {
    ReleaseStates();
    const auto entries = label->Entries();
    const auto& records = label->GetCharacterRecords();
    // States are matched to entries by index alone, so a differing count would give letters the
    // wrong records. The old states are already gone when this throws.
    if (records.size() != entries.size())
        throw StateError(
            Format("{0}: the text has {1} letters, but shows {2}", ToText(), records.size(), entries.size()));
    states.resize(entries.size());
    for (std::size_t i = 0; i < entries.size(); ++i)
        if (entries[i].visible) states[i].emplace().record = records[i];
}

void TextLabelView::SetColour(Color newColour) {
    colour = newColour;
    label->SetFaceColour(colour);
    ForEachState([this](DisplayObjectState& state) { state.colour = colour; });
}

void TextLabelView::SetAlpha(float alpha) {
    colour.a = alpha;
    label->SetFaceColour(colour);
    ForEachState([alpha](DisplayObjectState& state) { state.colour.a = alpha; });
}

void TextLabelView::Awake() { label = RequireComponent<RichTextLabel>(*this); }

void TextLabelView::Start() {
    if (states.empty()) RebuildCharacterStates();
    UpdateDispatcher::AddLateUpdateHandler(lateGroup, this);
    registered = true;
}

void TextLabelView::OnDestroy() { UpdateDispatcher::RemoveLateUpdateHandler(lateGroup, this); }

void TextLabelView::ApplyCharacterStates() {
    if (!gameObject->IsActive()) return;
    // The label's text can be set without this view, which leaves the two counts different until
    // the next rebuild.
    const std::size_t count = std::min(label->Entries().size(), states.size());
    float opacity = 1;
    if (ViewComponent* const above = parentView.Of(*this))
        opacity = useParentAlphaFactorOnly ? above->alphaFactor : above->GetEffectiveScale();
    for (std::size_t i = 0; i < count; ++i) {
        const auto plain = label->PlainCorners(i);
        if (!states[i] || plain.empty()) continue;
        if (characterHook) characterHook(static_cast<int>(i), *states[i]);
        // The hook may have released the states, so the index and the state are tested again.
        if (i < states.size() && states[i]) states[i]->ApplyColourBytes(plain, label->Corners(i), opacity);
    }
}

}  // namespace mirelane
