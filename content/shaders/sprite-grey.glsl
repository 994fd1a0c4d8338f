#define EFFECT Grey(picture.rgb)
#include "shared/effect.glsl"
