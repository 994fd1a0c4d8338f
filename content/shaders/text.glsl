// The texture's alpha is one half on the edge of a glyph, more inside of it and less outside. Twelve texels
// lead from nothing to all of it.
#include "shared/common.glsl"

uniform vec4 faceColour;
uniform float faceAmount;     // how much bolder, from 0 to 1
uniform float faceValue;      // how soft the edge is
uniform vec4 outlineColour;
uniform float outlineAmount;  // how far the outline reaches beyond the face, from 0 to 1

vec4 Paint() {
    vec2 texel = place * vec2(textureSize(mainTexture, 0));
    float pixel = length(vec4(dFdx(texel), dFdy(texel))) * 0.7071 / 12.0;
    float edge = pixel + faceValue * 0.5;
    float inside = texture(mainTexture, place).a - 0.5 + faceAmount * 0.15;
    float cover = clamp(inside / edge + 0.5, 0.0, 1.0);
    vec4 face = Tinted(Multiplied(faceColour)) * cover;
#ifdef OUTLINE
    float known = 0.5 - faceAmount * 0.15 - edge * 0.5;  // further out the texture is the same everywhere
    float reach = clamp((inside + min(outlineAmount * 0.5, known)) / edge + 0.5, 0.0, 1.0);
    // Only around the letter: it would show through one that fades.
    face += Multiplied(outlineColour) * vertexTint.a * colour.a * max(reach - cover, 0.0);
#endif
    return face;
}
