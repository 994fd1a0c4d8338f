#define ALPHA_OF_TEXTURE
#include "shared/layers.glsl"

vec4 Paint() {
    return Tinted(texture(mainTexture, place));
}
