#define IN_PLACE
#define FULL_ALPHA
#include "shared/layers.glsl"

vec4 Paint() {
    return Tinted(Opaque(texture(mainTexture, place)));
}
