// Two painted skies with a soft border. With a third picture for the border, half of both skies stays visible longer
// than with linear blending.
uniform sampler2D _MainTexA, _MainTexB;
uniform vec4 _Pivot;
uniform float _SoftnessAB;

vec3 Cover(vec2 uv, vec3 colour) {
    float share = clamp((uv.y - _Pivot.y) / max(_SoftnessAB, 0.001) + 0.5, 0.0, 1.0);
#ifdef middle_tex
    share = (smoothstep(0.0, 0.35, share) + smoothstep(0.65, 1.0, share)) / 2.0;
#endif
    vec2 at = vec2(uv.x, 1.0 - abs(2.0 * uv.y - 1.0));
    return mix(texture(_MainTexA, at).rgb, texture(_MainTexB, at).rgb, share) * colour;
}
