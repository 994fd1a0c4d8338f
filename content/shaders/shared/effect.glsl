// A sprite that turns into EFFECT as far as `amount` says.
#include "shared/common.glsl"
#include "shared/moods.glsl"

uniform float amount;

vec4 Paint() {
    vec4 picture = texture(mainTexture, place);
    return Tinted(vec4(mix(picture.rgb, EFFECT, amount), picture.a));
}
