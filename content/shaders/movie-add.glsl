#include "sprite-add.glsl"
