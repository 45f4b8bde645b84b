// Eleven rays of different lengths. Directions are complex numbers, because multiplying them adds their angles.
vec2 Times(vec2 a, vec2 b) { return vec2(a.x * b.x - a.y * b.y, a.x * b.y + a.y * b.x); }

vec4 Shade(vec2 uv, vec4 colour) {
    vec2 place = uv * 2.0 - 1.0;
    float distance = length(place);
    vec2 once = place / max(distance, 0.001);
    vec2 twice = Times(once, once), threefold = Times(twice, once), fourfold = Times(twice, twice);
    float ray = smoothstep(0.1, 0.5, Times(Times(fourfold, fourfold), threefold).y);
    float light = 1.0 - smoothstep(0.2, 0.86 + 0.12 * threefold.y, distance);
    return vec4(colour.rgb, 1.0) * (colour.a * (0.25 + 0.75 * ray) * light);
}
