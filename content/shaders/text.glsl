// The texture's alpha is one half on the edge of a glyph, more inside of it and less outside.
#include "shared/common.glsl"

uniform vec4 faceColour;
uniform float faceAmount;     // how much bolder; 1 is as far as the texture knows the distance
uniform float faceValue;      // how soft the edge is
uniform vec4 outlineColour;
uniform float outlineAmount;  // how far the outline reaches beyond the face

vec4 Paint() {
    float inside = texture(mainTexture, place).a - 0.5 + faceAmount * 0.5;
    float edge = max(fwidth(inside), 0.002) + faceValue * 0.5;
    vec4 face = Tinted(Multiplied(faceColour)) * clamp(inside / edge + 0.5, 0.0, 1.0);
#ifdef OUTLINE
    float reach = clamp((inside + outlineAmount * 0.5) / edge + 0.5, 0.0, 1.0);
    face += Multiplied(outlineColour) * vertexTint.a * colour.a * reach * (1.0 - face.a);
#endif
    return face;
}
