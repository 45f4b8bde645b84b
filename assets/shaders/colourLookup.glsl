// Replaces the colours of a picture, using a cube-shaped lookup table.
uniform sampler3D _ClutTex;
uniform float _Scale, _Offset;

vec4 Shade(vec2 uv, vec4 colour) {
    vec4 pixel = Tint(Picture(uv));
    vec3 straight = clamp(pixel.rgb / max(pixel.a, 0.0001), 0.0, 1.0);
    return vec4(texture(_ClutTex, straight * _Scale + _Offset).rgb * pixel.a, pixel.a);
}
