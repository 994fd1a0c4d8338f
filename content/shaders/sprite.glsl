#define ALPHA_OF_TEXTURE
#include "shared/common.glsl"

vec4 Paint() {
    return Tinted(texture(mainTexture, place));
}
