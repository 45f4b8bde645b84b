// The picture of a camera through haze: blurred edges, fading to a pale colour towards the ground.
uniform vec4 _resolution;

vec4 Shade(vec2 uv, vec4 colour) {
    vec2 blur = 3.0 * (_resolution.y / 1280.0) / _resolution.xy;
    vec4 pixel = Picture(uv) * 0.2;
    pixel += (Picture(uv + blur) + Picture(uv - blur)) * 0.2;
    pixel += (Picture(uv + vec2(blur.x, -blur.y)) + Picture(uv + vec2(-blur.x, blur.y))) * 0.2;
    float thick = mix(0.62, 0.16, smoothstep(0.0, 1.0, uv.y));
    return Tint(vec4(mix(pixel.rgb, vec3(0.93, 0.95, 0.96) * pixel.a, thick), pixel.a));
}
