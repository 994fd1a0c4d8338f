#pragma once

#include <array>
#include <memory>
#include <optional>
#include <utility>

#include "engine/pictures/card/card_picture.h"
#include "engine/pictures/card/context.h"
#include "engine/pictures/card/painter.h"
#include "engine/pictures/card/program.h"
#include "engine/pictures/mesh.h"
#include "engine/pictures/texture.h"

// A frame mostly looks like the one before, and on many machines the processor has to paint it. So this
// folder paints only what has changed, and yet every pixel comes out as if all had been painted.
//
// What is drawn into a picture is first written down: as strokes of a `Pass`, each with the pixels that it
// touches and those that it surely covers (`Footprint`). Once somebody looks at the picture, `Card::Finish`
// finishes the pictures that it shows, leaves out what is covered, compares the rest with the pass that made
// the picture as it is, and has the `Painter` paint the regions where the two differ.
//
// This takes for granted that equal strokes give equal pixels: a shader knows nothing but the mesh, the
// values of its `Look` and what its textures show. So before the pixels of a picture change or go, all that
// still waits to show them has to be painted. And only a pass that begins by covering its whole picture can
// be compared; any other is painted over what is there.
namespace engine {

/// There is one as long as a display is open.
class Card {
public:
    explicit Card(std::unique_ptr<Context> context);
    ~Card();
    static Card* Get() { return card; }

    const unsigned session;  // another number for each display
    const std::unique_ptr<Context> context;
    /// The real pixels of the screen, and of every target that is as large. None: as many as the game counts.
    std::optional<Vector2> shownSize;
    /// Also what hasn't changed.
    bool paintsAll = false;

    /// With its pixels as they are now.
    CardPicture& PictureOf(Texture& texture);
    /// Of a null target: the finished picture.
    CardPicture& PictureOf(const Ref<RenderTexture>& target);

    /// What is drawn during a call goes here.
    struct View {
        CardPicture* target;
        Rect viewport;   // in the pixels that the game counts
        Matrix4 camera;  // from the scene to the viewport, whose edges lie at -1 and 1
    };
    template <class Call>
    void Through(const View& through, Call&& call) {
        struct Return {
            Card& card;
            std::optional<View> before;
            ~Return() { card.view = before; }
        } const afterwards{*this, std::exchange(view, through)};
        call();
    }
    void Draw(const Mesh& mesh, const Matrix4& world, const Material& material, Texture* mainTexture,
              const std::optional<Rect>& clip);
    /// Fills the viewport.
    void Clear(Color color);

    /// Paints what waits to be drawn into it.
    void Finish(CardPicture& picture);
    /// Before its pixels change or go: paints all that still needs them as they are.
    void FinishAllThatShow(const CardPicture& picture);
    /// Before it is deleted.
    void Forget(CardPicture& picture);
    std::int64_t PixelsPainted() const { return painter.pixelsPainted; }

    /// Colours multiplied by alpha; scaled, where it has another size.
    Picture Read(CardPicture& picture, Vector2 size);
    /// In the pixels that the game counts. What lies outside of either picture is left out.
    void Copy(CardPicture& source, const Region& region, CardPicture& target, int x, int y);
    /// Scales the finished picture into that place of a framebuffer, with black around it. The window's is 0.
    void Present(unsigned framebuffer, const Rect& place);

private:
    /// Makes it where it is missing, and anew, with what it showed, where its real size has changed.
    CardPicture& KeepTarget(std::unique_ptr<CardPicture>& picture, Vector2 size);
    void CopyScaled(CardPicture& source, const Region& from, CardPicture& target, const Region& to);
    Program& ProgramOf(const Material& material);
    void Add(const Pass::Look& look, const Mesh& mesh, const Matrix4& world, const Pass::Reach& reach,
             bool isOpaque);

    static Card* card;

    std::array<std::array<std::unique_ptr<Program>, 4>, shaderNames.size()> programs;
    Painter painter;
    std::vector<CardPicture*> unfinished;
    std::unique_ptr<CardPicture> finished, white;
    std::optional<View> view;
};

}  // namespace engine
