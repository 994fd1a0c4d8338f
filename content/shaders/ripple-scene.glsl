#define FULL_ALPHA
#include "shared/layers.glsl"
#include "shared/ripples.glsl"

vec4 Paint() {
    return Tinted(Opaque(texture(mainTexture, Rippled(place))));
}
