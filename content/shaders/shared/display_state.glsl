// Memories and dreams: a state that the whole screen or a single actor can be in.
#include "shared/moods.glsl"

uniform vec4 displayState;  // (grey, faded to brown, brightness, -)

vec4 InState(vec4 picture) {
    vec3 mood = mix(picture.rgb, Grey(picture.rgb), displayState.x);
    mood = mix(mood, Sepia(mood), displayState.y);
    return vec4(mood * displayState.z, picture.a);
}
