#pragma once

#include <concepts>
#include <cstddef>
#include <cstdint>
#include <string>
#include <string_view>
#include <typeinfo>

namespace engine {

/// One life of one object. A handle remembers it, and so never takes a new object for the old one in its
/// place.
struct Life {
    std::uint32_t slot = 0;
    std::uint32_t generation = 0;

    bool IsOver() const { return generations[slot] != generation; }
    bool operator==(const Life&) const = default;

private:
    friend class Object;
    static std::uint32_t* generations;  // the present generation of each slot; that of slot 0 is nobody's
};

/// Everything the engine owns: what stands in the scene, and pictures, sounds and the like. The game refers
/// to them through `Ref`. An object that is destroyed answers until the frame's end; its memory stays
/// readable until the end of the next frame, and for as long as a task that it started still runs. Main
/// thread only.
class Object {
public:
    Object(const Object&) = delete;
    Object& operator=(const Object&) = delete;
    virtual ~Object();

    virtual std::string_view Name() const = 0;
    /// The class's name, spelt as in the code.
    virtual std::string_view ClassName() const;
    /// What errors call it: the name followed by the class.
    std::string ToText() const;

    const Life& GetLife() const { return life; }
    /// Destroyed, or about to be at the end of this frame.
    bool IsDoomed() const { return doomed || life.IsOver(); }

protected:
    Object();

private:
    friend class Departures;
    friend class Pin;
    void EndLife();

    Life life;
    std::uint32_t pins = 0;
    bool doomed = false;
};

/// An object that is not part of the scene: a picture, a material, a sound. Lives until it is destroyed.
class Asset : public Object {
public:
    Asset();
    ~Asset() override;

    std::string name;
    std::string_view Name() const override { return name; }
};

/// Takes effect at the frame's end; does no harm twice, nor on null. Children go along.
void Destroy(Object* object);
/// For what a bundle or a holder takes with it at once; only assets and objects that nobody is running in.
void DestroyNow(Object* object);

/// Keeps the memory of an object readable, though not its life.
class Pin {
public:
    explicit Pin(Object* object = nullptr);
    Pin(Pin&& other) noexcept : object(other.object) { other.object = nullptr; }
    Pin& operator=(Pin&&) = delete;
    ~Pin();

private:
    Object* object;
};

/// A type's name without its namespaces.
std::string_view NameOfType(const std::type_info& type);

}  // namespace engine
