// The picture's outline filled with one colour, without its soft shadow on the ground.
vec4 Shade(vec2 uv, vec4 colour) {
    float inside = smoothstep(0.5, 0.9, Picture(uv).a) * colour.a;
    return vec4(colour.rgb * inside, inside);
}
