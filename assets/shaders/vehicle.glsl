// A ship or plane that fades in or out.
uniform vec4 _Color;

vec4 Shade(vec2 uv, vec4 colour) {
    return Tint(Picture(uv)) * vec4(_Color.rgb, 1.0) * _Color.a;
}
