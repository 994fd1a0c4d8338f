#include "shared/common.glsl"
#include "shared/wipe.glsl"

vec4 Paint() {
    return Tinted(texture(mainTexture, place)) * Left();
}
