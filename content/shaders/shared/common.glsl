// A shader gives its colour at `place` in `Paint`. Colours are multiplied by their alpha, in textures too.
// How they meet the picture below is said before this file is included: ADD, MULTIPLY or REPLACE, or nothing
// for what simply lies on top. A shader that says ALPHA_OF_TEXTURE or FULL_ALPHA lets the game leave out what
// it covers; every shader ends in `Tinted`, so that what is tinted away need not be drawn. IN_PLACE, which
// ALPHA_OF_TEXTURE implies, says that it reads `mainTexture` at `place` alone: where that is the same as in
// the last frame, nothing is drawn again.
uniform sampler2D mainTexture;
uniform vec4 colour;

in vec2 place;
in vec4 vertexTint;

layout(location = 0, index = 0) out vec4 added;
layout(location = 0, index = 1) out vec4 kept;  // how much of the picture below stays

vec4 Paint();

vec4 Multiplied(vec4 plain) {
    return vec4(plain.rgb * plain.a, plain.a);
}

// What the mesh and the material make of a colour.
vec4 Tinted(vec4 picture) {
    return picture * Multiplied(vertexTint * colour);
}

void main() {
    vec4 paint = Paint();
#if defined ADD
    added = vec4(paint.rgb, 0.0);
    kept = vec4(1.0);
#elif defined MULTIPLY
    added = vec4(0.0);
    kept = vec4(paint.rgb + 1.0 - paint.a, 1.0);
#elif defined REPLACE
    added = paint;
    kept = vec4(0.0);
#else
    added = paint;
    kept = vec4(1.0 - paint.a);
#endif
}
