// The alpha of `colour` says how much of the picture is left.
#include "sprite.glsl"
