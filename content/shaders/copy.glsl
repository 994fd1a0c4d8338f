#define REPLACE
#include "sprite.glsl"
