#include "shared/common.glsl"
#include "shared/display_state.glsl"
#include "shared/wipe.glsl"

vec4 Paint() {
    return Tinted(InState(texture(mainTexture, place))) * Left();
}
