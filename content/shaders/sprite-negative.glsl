#define EFFECT picture.a - picture.rgb
#include "shared/effect.glsl"
