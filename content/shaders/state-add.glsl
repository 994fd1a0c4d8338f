#define ADD
#include "state.glsl"
