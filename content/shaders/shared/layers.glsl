// A layer of the screen shows what one camera drew.
#include "shared/common.glsl"

// The lowest layer hides what would shine through it.
vec4 Opaque(vec4 picture) {
    return vec4(picture.rgb, 1.0);
}
