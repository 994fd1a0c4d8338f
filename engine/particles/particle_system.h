#pragma once

#include "engine/base/random.h"
#include "engine/pictures/renderer.h"

namespace engine {

struct ParticleBurst {
    float time = 0;  // seconds from the beginning of each round
    int count = 1;

    static void Describe(auto& v) {
        v.Field("time", &ParticleBurst::time);
        v.Field("count", &ParticleBurst::count);
    }
};

/// Gives off small pictures that drift away and fade: fireflies, sparks, snow. They lie in the plane of their
/// object and move with it. The shader is `particle`, or `particle-add` for what shines.
///
/// Its random numbers are its own: the game draws the same ones with it and without.
class ParticleSystem final : public Renderer {
public:
    ParticleSystem();

    // Each particle has a value between the two.
    using Range = std::array<float, 2>;

    // How they come.

    enum class Shape { Box, Ellipse };
    Shape shape = Shape::Box;
    Vector2 area;    // that they begin in: width and height about the object; 0 for a point
    float rate = 0;  // particles a second
    std::vector<ParticleBurst> bursts;
    float duration = 5;   // seconds of a round
    bool looping = true;  // else there is one round
    int maxCount = 1000;  // at one time
    bool playOnAwake = true;
    float prewarm = 0;  // seconds that it seems to have run for when it begins

    // What they do.

    Range life{5, 5};
    Range speed{0, 0};
    Range direction{0, 360};  // in degrees from the right, counter-clockwise
    Vector2 drift;            // is added to each one's way
    Vector2 gravity;          // by how much they are faster after each second
    float noise = 0;          // how far they stray to each side
    float noiseRate = 1;      // how often a second

    // How they look.

    Ref<Texture> texture;
    Range size{1, 1};                            // their width
    float aspect = 1;                            // their height by their width
    float tilt = 0;                              // in degrees, counter-clockwise
    Range spin{0, 0};                            // in degrees a second; one that spins begins at any angle
    std::vector<Color> colours{Color::White()};  // in even steps from beginning to end

    // These reach all systems below the object, too.

    /// Begins, unless it does already.
    void Play();
    /// Begins anew, as if it had run for some seconds already.
    void Restart(float seconds = 0);
    /// No more come. Those that are there live on.
    void Stop();
    /// Until it goes on or plays.
    void Pause();
    void Resume();
    void Clear();

    /// Nothing comes and nothing is left.
    bool IsStopped() const { return !emitting && particles.empty(); }
    bool IsPaused() const { return paused && !IsStopped(); }
    bool IsPlaying() const { return !paused && !IsStopped(); }

    /// How fast its time runs.
    float pace = 1;

    void Awake() override;
    void OnEnable() override;
    void OnDisable() override;
    /// For the scene's cameras, unless a ParticleGraphic beside it shows it.
    void Render() override;
    /// As it is now, for whoever is drawing.
    void DrawParticles(const std::optional<Rect>& clip = {}, Color tint = Color::White());

    /// The loop's step.
    static void StepAll(float delta);

    static void Describe(Description& d);

protected:
    std::string_view PlainShader() const override { return "particle"; }

private:
    /// Where it is follows from its age alone.
    struct Particle {
        Vector2 start, velocity;
        float age, life, size;
        float wandering;  // its place on the curves that it strays along
        float spin;
    };

    template <class Call>
    void ForAll(Call call);
    void Begin(float seconds);
    void Advance(float seconds);
    void Add(float age);
    Vector2 Straying(float wandering, float age) const;
    Color ColourAt(float part) const;

    RandomNumbers random;
    std::vector<Particle> particles;  // the older ones first
    bool emitting = false, paused = false;
    float time = 0;  // in this round
    float owed = 0;  // particles that the rate asks for
    Mesh mesh;
};

}  // namespace engine
