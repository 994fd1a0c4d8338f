#include "shared/layers.glsl"
#include "shared/ripples.glsl"

vec4 Paint() {
    return Tinted(texture(mainTexture, Rippled(place)));
}
