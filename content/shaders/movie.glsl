#include "sprite.glsl"
