#define MULTIPLY
#include "state.glsl"
