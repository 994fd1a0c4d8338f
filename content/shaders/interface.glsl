#define ALPHA_OF_TEXTURE
#include "shared/common.glsl"

#ifdef SECOND_TEXTURE
uniform sampler2D secondTexture;  // lies over the first
#endif

vec4 Paint() {
    vec4 picture = texture(mainTexture, place);
#ifdef SECOND_TEXTURE
    vec4 over = texture(secondTexture, place);
    picture = over + picture * (1.0 - over.a);
#endif
    return Tinted(picture);
}
