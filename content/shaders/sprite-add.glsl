#define ADD
#include "sprite.glsl"
