#define MULTIPLY
#include "sprite.glsl"
