#pragma once

#include <array>
#include <memory>
#include <optional>

#include "engine/pictures/card/card_picture.h"
#include "engine/pictures/card/context.h"
#include "engine/pictures/card/program.h"
#include "engine/pictures/card/stream.h"
#include "engine/pictures/mesh.h"
#include "engine/pictures/texture.h"

namespace engine {

/// The graphics card; there is one as long as a display is open.
class Card {
public:
    explicit Card(std::unique_ptr<Context> context);
    ~Card();
    static Card* Get() { return card; }

    const unsigned session;  // another number for each display
    const std::unique_ptr<Context> context;

    /// With its pixels as they are now.
    CardPicture& PictureOf(Texture& texture);
    /// Of a null target: the finished picture.
    CardPicture& PictureOf(const Ref<RenderTexture>& target);

    /// What is drawn during a call goes here.
    struct View {
        CardPicture* target;
        Rect viewport;   // in pixels
        Matrix4 camera;  // from the scene to the viewport, whose edges lie at -1 and 1
    };
    template <class Call>
    void Through(const View& view, Call&& call) {
        struct Return {
            Card& card;
            std::optional<View> before;
            ~Return() { card.SetView(before); }
        } const afterwards{*this, SetView(view)};
        call();
    }
    void Draw(const Mesh& mesh, const Matrix4& world, const Material& material, Texture* mainTexture,
              const std::optional<Rect>& clip);
    /// Fills the viewport.
    void Clear(Color color);

    /// Colours multiplied by alpha.
    Picture Read(CardPicture& picture);
    /// What lies outside of either picture is left out.
    void Copy(CardPicture& source, const Region& region, CardPicture& target, int x, int y);
    /// Scales the finished picture into that place of a framebuffer, with black around it. The window's is 0.
    void Present(unsigned framebuffer, const Rect& place);

    /// Binds a texture where no drawing is disturbed, and draws first what still needs it as it was.
    void BindForChange(unsigned texture);
    /// Before a texture is deleted.
    void Forget(unsigned texture);

private:
    /// What neighbouring meshes must have in common to be drawn together.
    struct Look {
        Program* program = nullptr;
        std::uint64_t change = 0;
        std::array<unsigned, textureValues.size()> textures{};
        std::optional<Rect> clip;
        bool operator==(const Look&) const = default;
    };

    /// Transparent, to be drawn into.
    std::unique_ptr<CardPicture> NewTarget(int width, int height);
    std::optional<View> SetView(const std::optional<View>& newView);
    /// Whether the mesh shows a texture at less than half its size, to judge by its first corner.
    bool Shrinks(const Mesh& mesh, const Matrix4& world, const CardPicture& picture) const;
    Program& ProgramOf(const Material& material);
    void Take(const Look& newLook, const Material& material);
    /// Draws what waits and forgets how.
    void Settle();
    Vector2 PixelOf(Vector3 point) const;
    void SetClip(const std::optional<Rect>& clip);
    void Flush();

    static Card* card;

    std::array<std::array<std::unique_ptr<Program>, 4>, shaderNames.size()> programs;
    unsigned vertexArray = 0;
    std::optional<Stream> vertexStream, indexStream;
    std::unique_ptr<CardPicture> finished, white;

    std::optional<View> view;
    Look look;
    std::vector<Vertex> vertices;
    std::vector<std::uint32_t> indices;
};

}  // namespace engine
