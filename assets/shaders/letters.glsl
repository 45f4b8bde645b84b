// Text filled with a picture; its outline keeps its colour. The text's texture contains the fill in its lower half and
// the outline in the upper one.
uniform sampler2D land;
uniform vec4 part;   // of the picture: centre, width and height

vec4 Shade(vec2 uv, vec4 colour) {
    vec4 letter = Picture(uv);
    vec2 place = part.xy + vec2(uv.x - 0.5, 1.5 - 2.0 * uv.y) * part.zw;
    vec3 rich = pow(texture(land, place).rgb, vec3(1.7)) * 0.94;  // more contrast, because pale pictures are hard to see on white paper
    vec3 shown = mix(colour.rgb, rich, step(0.99, colour.r));
    return vec4(shown * letter.a, letter.a) * colour.a;
}
