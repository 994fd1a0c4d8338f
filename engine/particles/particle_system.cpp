/*
 * Gives off, ages and draws particles. The loop's step advances each system that is switched on
 * and not paused: it ages what is there, drops what has outlived itself and adds what the rate and
 * the bursts ask for. Only a particle's age changes after its birth; its place, angle and colour
 * are worked out from that age when it is drawn. Playing, stopping and the like go through the
 * whole tree below the object.
 */
#include "engine/particles/particle_system.h"

#include <algorithm>

#include "engine/particles/particle_graphic.h"
#include "engine/scene/game_object.h"
#include "engine/scene/transform.h"

namespace engine {
namespace {

const Registered<ParticleSystem> registeredParticleSystem;

// Those switched on, as plain pointers: OnDisable has to take a system out, or the next step would
// reach one that is gone.
std::vector<ParticleSystem*> systems;

// Counts up from 1, so no two systems share a seed, and the same order of construction gives the
// same numbers in each run.
std::uint64_t NextSeed() {
    static std::uint64_t seed = 0;
    return ++seed;
}

}  // namespace

void ParticleSystem::Describe(Description& d) {
    Renderer::Describe(d);
    d.Field("shape", &ParticleSystem::shape);
    d.Field("area", &ParticleSystem::area);
    d.Field("rate", &ParticleSystem::rate);
    d.Field("bursts", &ParticleSystem::bursts);
    d.Field("duration", &ParticleSystem::duration);
    d.Field("looping", &ParticleSystem::looping);
    d.Field("maxCount", &ParticleSystem::maxCount);
    d.Field("playOnAwake", &ParticleSystem::playOnAwake);
    d.Field("prewarm", &ParticleSystem::prewarm);
    d.Field("life", &ParticleSystem::life);
    d.Field("speed", &ParticleSystem::speed);
    d.Field("direction", &ParticleSystem::direction);
    d.Field("drift", &ParticleSystem::drift);
    d.Field("gravity", &ParticleSystem::gravity);
    d.Field("noise", &ParticleSystem::noise);
    d.Field("noiseRate", &ParticleSystem::noiseRate);
    d.Field("texture", &ParticleSystem::texture);
    d.Field("size", &ParticleSystem::size);
    d.Field("aspect", &ParticleSystem::aspect);
    d.Field("tilt", &ParticleSystem::tilt);
    d.Field("spin", &ParticleSystem::spin);
    d.Field("colours", &ParticleSystem::colours);
    d.Field("pace", &ParticleSystem::pace);
}

ParticleSystem::ParticleSystem() : random(NextSeed()) {}

void ParticleSystem::Awake() {
    // A negative maxCount has to become 0 first, for as an unsigned size it would be enormous.
    particles.reserve(static_cast<std::size_t>(std::max(maxCount, 0)));
    if (playOnAwake) Begin(0);
}
void ParticleSystem::OnEnable() {
    Renderer::OnEnable();
    systems.push_back(this);
}
void ParticleSystem::OnDisable() {
    Renderer::OnDisable();
    std::erase(systems, this);
}

// For the whole tree.

template <class Call>
void ParticleSystem::ForAll(Call call) {
    for (const auto& system : FindAllBelow<ParticleSystem>(true)) call(*system);
}

void ParticleSystem::Play() {
    ForAll([](ParticleSystem& system) {
        system.paused = false;
        // A system that still emits keeps its particles and its place in the round. One that was
        // stopped, or whose only round is over, begins anew and loses what was left.
        if (!system.emitting) system.Begin(0);
    });
}
void ParticleSystem::Restart(float seconds) {
    ForAll([seconds](ParticleSystem& system) { system.Begin(seconds); });
}
void ParticleSystem::Stop() {
    ForAll([](ParticleSystem& system) { system.emitting = false; });
}
void ParticleSystem::Pause() {
    ForAll([](ParticleSystem& system) { system.paused = true; });
}
void ParticleSystem::Resume() {
    ForAll([](ParticleSystem& system) { system.paused = false; });
}
void ParticleSystem::Clear() {
    ForAll([](ParticleSystem& system) { system.particles.clear(); });
}

// Coming and going.

void ParticleSystem::Begin(float seconds) {
    particles.clear();
    emitting = true;
    paused = false;
    time = owed = 0;
    // With neither prewarm nor seconds this does nothing, and the first particles come with the
    // next step.
    Advance(prewarm + seconds);
}

void ParticleSystem::StepAll(float delta) {
    for (ParticleSystem* system : systems)
        if (!system->paused) system->Advance(delta * system->pace);
}

// Takes a stretch of any length at once, cut at the ends of rounds. Particles are added with the
// age they would have by the end of the stretch, so a long step or a prewarm looks like many short
// ones.
void ParticleSystem::Advance(float seconds) {
    constexpr float shortestRound = 0.01f;
    const float round = std::max(duration, shortestRound);
    // Put this way round, it turns away NaN as well as zero and negative times.
    if (!(seconds > 0)) return;
    // With a duration of 5 and lives up to 5, a jump of 60 seconds is cut to 10.
    seconds = std::min(seconds, round + std::ranges::max(life));  // of what was before that, nothing is left

    // Has to come before anything is added, since new particles already have their full age.
    for (Particle& particle : particles) particle.age += seconds;
    std::erase_if(particles, [](const Particle& particle) { return particle.age >= particle.life; });

    while (emitting && seconds > 0) {
        const float step = std::min(seconds, round - time), end = time + step;
        seconds -= step;
        // What is left of owed goes over into the next slice. At a rate of 10, a last slice of
        // 0.25 seconds makes 2.5 owed: two particles come, aged 0.15 and 0.05, and 0.5 stays. At
        // rate 0 owed stays below 1, so nothing is divided by it.
        for (owed += step * rate; owed >= 1; --owed) Add(seconds + (owed - 1) / rate);
        // The slice includes its beginning but not its end, so a burst on the border of two slices
        // comes once. One whose time is the length of the round or more doesn't come at all.
        for (const ParticleBurst& burst : bursts)
            if (burst.time >= time && burst.time < end)
                for (int i = 0; i < burst.count; ++i) Add(seconds + end - burst.time);
        time = end;
        if (time < round) continue;
        time = 0;
        // Without looping this ends the loop too; the particles there live out their time.
        emitting = looping;
    }
}

void ParticleSystem::Add(float age) {
    // What finds no room is dropped, not put off.
    if (std::ssize(particles) >= maxCount) return;
    const auto any = [this](const Range& range) { return random.Range(range[0], range[1]); };

    Vector2 place{random.Range(-0.5f, 0.5f), random.Range(-0.5f, 0.5f)};
    if (shape == Shape::Ellipse) {
        // The root spreads the points evenly: half of them fall within 0.354 of the middle, a
        // circle with half the area of the whole one, whose radius is 0.5.
        const float angle = place.x * 2 * pi, radius = std::sqrt(place.y + 0.5f) / 2;
        place = Vector2{std::cos(angle), std::sin(angle)} * radius;
    }
    const float angle = any(direction) * radiansPerDegree;
    const Vector2 velocity = Vector2{std::cos(angle), std::sin(angle)} * any(speed) + drift;
    const float wandering = random.Range(0, 10000);
    // Taking off the straying at age 0 lets the particle begin exactly at its place. The values in
    // braces are drawn from left to right, so another order would change the random sequence.
    const Particle particle{
        place * area - Straying(wandering, 0), velocity, age, any(life), any(size), wandering, any(spin)};
    // After a long stretch a particle may be over before it is ever seen.
    if (age < particle.life) particles.push_back(particle);
}

// Drawing.

Vector2 ParticleSystem::Straying(float wandering, float age) const {
    if (noise == 0) return {};
    constexpr float otherCurve = 20000;
    // One curve serves both axes: x reads it forwards from the particle's own place, y backwards
    // from the far end, so that the two don't move alike.
    const float at = wandering + age * noiseRate;
    return {(SmoothNoise(at) * 2 - 1) * noise, (SmoothNoise(otherCurve - at) * 2 - 1) * noise};
}

Color ParticleSystem::ColourAt(float part) const {
    if (colours.empty()) return Color::White();
    // With three colours, part 0.75 gives place 1.5: halfway between the second and the third. The
    // min below keeps the last colour from reaching past the end.
    const float place = part * static_cast<float>(colours.size() - 1);
    const auto step = static_cast<std::size_t>(place);
    const Color &from = colours[step], &to = colours[std::min(step + 1, colours.size() - 1)];
    return from + (to - from) * (place - static_cast<float>(step));
}

void ParticleSystem::Render() {
    if (!GetComponent<ParticleGraphic>()) DrawParticles();
}

void ParticleSystem::DrawParticles(const std::optional<Rect>& clip, Color tint) {
    mesh.Clear();
    for (const Particle& particle : particles) {
        const float age = particle.age;
        const Vector2 middle = particle.start + particle.velocity * age + gravity * (age * age / 2) +
                               Straying(particle.wandering, age);
        // The random place on the noise curve doubles as the first angle, in degrees. Without spin
        // only the tilt counts.
        const float spun = particle.spin == 0 ? 0 : particle.wandering + particle.spin * age;
        const float angle = (tilt + spun) * radiansPerDegree;
        const Vector2 right = Vector2{std::cos(angle), std::sin(angle)} * (particle.size / 2);
        // A quarter turn from right, so size is the width: size 2 and aspect 1.5 reach 1 to each
        // side and 1.5 up and down.
        const Vector2 up = Vector2{-right.y, right.x} * aspect;
        const Color32 colour = Color32::From(ColourAt(age / particle.life) * tint);
        mesh.AddQuad({{{{middle - right - up, 0}, {0, 0}, colour},
                       {{middle - right + up, 0}, {0, 1}, colour},
                       {{middle + right + up, 0}, {1, 1}, colour},
                       {{middle + right - up, 0}, {1, 0}, colour}}});
    }
    Draw(mesh, transform->World(), DrawnMaterial(), texture, clip);
}

}  // namespace engine
