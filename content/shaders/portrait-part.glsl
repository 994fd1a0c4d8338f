// Eyes and mouth, laid over the face.
#include "sprite.glsl"
