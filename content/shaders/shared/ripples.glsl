// Rings that spread over the screen and push the picture about.
uniform float rippleCount;
uniform float rippleA;           // waves in a ring
uniform float rippleB;           // how wide a ring is, in heights of the screen
uniform float rippleC;           // how far it spreads while its strength grows
uniform float rippleAmplitude;   // how far it pushes
uniform float rippleAspect;      // the screen's width by its height
uniform vec4 rippleVector;       // how strongly each axis is pushed
uniform vec4 ripplePoints[10];   // (x, y, strength, how much is left of it); x = -1 is free
uniform float rippleValues[10];  // how much wider each ring has become

// How strong a ring is when it pushes with all its might: after about a tenth of a second. Before that the
// picture would jump.
const float grownStrength = 0.02;

vec2 Rippled(vec2 place) {
    vec2 pushed = vec2(0.0);
    for (int i = 0; i < int(rippleCount); ++i) {
        vec4 point = ripplePoints[i];
        vec2 way = (place - point.xy) * vec2(rippleAspect, 1.0);
        float far = length(way);
        float across = (far - point.z * rippleC) / (rippleB + rippleValues[i]);
        if (point.x < 0.0 || abs(across) >= 1.0) continue;
        // In the very middle there is no way to push.
        float push = point.w * min(point.z / grownStrength, 1.0);
        pushed += way / max(far, 0.1) * sin(across * rippleA) * (1.0 - abs(across)) * push;
    }
    vec2 seen = place + pushed * rippleAmplitude * rippleVector.xy / vec2(rippleAspect, 1.0);
    return 1.0 - abs(1.0 - abs(seen));  // mirrored at the edges
}
