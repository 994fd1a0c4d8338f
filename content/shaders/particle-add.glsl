// For what shines.
#include "sprite-add.glsl"
