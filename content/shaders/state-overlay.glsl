#define IN_PLACE
#include "shared/layers.glsl"
#include "shared/display_state.glsl"

vec4 Paint() {
    return Tinted(InState(texture(mainTexture, place)));
}
