#include "shared/common.glsl"

uniform float amount;  // 1 spreads each point over some 20 texels

// Points on a spiral, which leaves no pattern.
vec4 Paint() {
    const int count = 32;
    vec2 texel = 1.0 / vec2(textureSize(mainTexture, 0));
    vec4 sum = vec4(0.0);
    for (int i = 0; i < count; ++i) {
        float turn = float(i) * 2.39996;
        float radius = sqrt(float(i) / float(count)) * 10.0 * amount;
        sum += texture(mainTexture, place + vec2(cos(turn), sin(turn)) * radius * texel);
    }
    return Tinted(sum / float(count));
}
