#pragma once

#include "game/foundation/byte_stream.h"

namespace mirelane {

/// What can stand on the stage. Snapshots keep these numbers.
enum class DisplayKind : std::int32_t { Image, Portrait, Texture, Movie, Effect };

/// Layers of the objects on the stage. A transition can tell by them what stood there before.
enum StageLayer { presentLayer = 7, pastLayer = 10, hiddenLayer = 13 };

/// What scripts read and set of them by number, behind the nine of place, angles and scale.
struct ObjectProperty {
    enum : int { Width = 9, Height, PivotX, PivotY, SizeX, SizeY };
};

/// Something on the stage, an actor or an effect, as scripts and the registry see it.
struct IScriptDisplayObject {
    virtual ~IScriptDisplayObject() = default;

    virtual DisplayKind Kind() const = 0;

    /// | property | |
    /// |---|---|
    /// | 0 to 2 | place |
    /// | 3 to 5 | angles, in degrees |
    /// | 6 to 8 | scale |
    /// | 9, 10 | width and height of the picture, which can't be set |
    /// | 11, 12 | pivot, in parts of the picture |
    /// | 13, 14 | size: 9 and 10 are a tenth of it for each pixel; portraits grow by it, for movies it is
    /// pixels |
    ///
    /// Any other number reads 0, and setting it changes nothing.
    virtual float GetProperty(int property) const = 0;
    virtual void SetProperty(int property, float value) = 0;
    /// A number that belongs to the scripts.
    virtual std::int32_t GetUserValue() const = 0;

    /// 0: it ends now. 1: snapshots leave it out. 2: it hides when the stage is next refreshed. Any other
    /// number ends it if it is hidden.
    virtual void Dismiss(std::int32_t mode) = 0;

    /// Whether it could appear now.
    virtual bool IsActivated() const = 0;
    /// It appears as soon as it can.
    virtual void RequestReveal() = 0;

    /// Neither ending nor hidden, nor left out for another reason.
    virtual bool IsSaved() const = 0;
    /// The state begins with the kind.
    virtual void WriteState(ByteStreamWriter& writer) = 0;
};

}  // namespace mirelane
