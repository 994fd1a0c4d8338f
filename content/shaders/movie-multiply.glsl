#include "sprite-multiply.glsl"
