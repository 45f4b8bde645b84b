// A country's map, fading into the planet at its upper and lower edge.
uniform float fade;   // height of that part, relative to the map

vec4 Shade(vec2 uv, vec4 colour) {
    float inside = min(uv.y, 1.0 - uv.y) / fade;
    return Tint(Picture(uv)) * smoothstep(0.0, 1.0, inside);
}
