// The picture goes where the mask is dark first, where it is white last.
uniform sampler2D mask;
uniform vec4 maskWipe;  // (the mask's width, its height, progress from 0 to 1 + softness, softness)

float Left() {
    float progress = maskWipe.z / (1.0 + maskWipe.w);
    if (maskWipe.x == 0.0) return 1.0 - progress;  // no mask: all of it fades
    float softness = max(maskWipe.w, 1.0 / 255.0);
    return clamp((texture(mask, place).r + softness - progress * (1.0 + softness)) / softness, 0.0, 1.0);
}
