#define EFFECT Sepia(picture.rgb)
#include "shared/effect.glsl"
