#define IN_PLACE
#define FULL_ALPHA
#include "shared/layers.glsl"
#include "shared/display_state.glsl"

vec4 Paint() {
    return Tinted(Opaque(InState(texture(mainTexture, place))));
}
