// Draws a UIEngineRenderer: the renderer's own colours, then colour, blend and gamma of its widget, clipped by its
// panel. Lengths are in world units; A, B and D are corners of the area.
uniform float _Clip, _Gamma;
uniform vec4 _ClipRange0, _ClipArgs0, _v2_ABAD, _v2_A_f_ABAB_ADAD, _Blend, _Tint, _Panel;
uniform sampler2D _ClipTex;

float Edge(vec2 place) {   // -1 to 1 from edge to edge
    vec2 inside = (1.0 - abs(place)) * _ClipArgs0.xy;
    return clamp(min(inside.x, inside.y), 0.0, 1.0);
}

float Inside() {
    if (_Clip > 1.5) {
        vec2 fromA = world.xy - _v2_A_f_ABAB_ADAD.xy;
        vec2 way = vec2(dot(fromA, _v2_ABAD.xy), dot(fromA, _v2_ABAD.zw));
        return Edge(way / max(_v2_A_f_ABAB_ADAD.zw, 1e-12) * 2.0 - 1.0);
    }
    if (_Clip > 0.5) {
        vec2 fromMiddle = world.xy + _ClipRange0.xy / _ClipRange0.zw;
        vec2 turned = vec2(dot(fromMiddle, vec2(_ClipArgs0.w, -_ClipArgs0.z)), dot(fromMiddle, _ClipArgs0.zw));
        return Edge(turned * _ClipRange0.zw);
    }
    if (_Clip < -0.5) {
        vec2 place = world.xy * _ClipRange0.zw + _ClipRange0.xy;
        vec2 within = step(abs(place), vec2(1.0));
        return texture(_ClipTex, place * vec2(0.5, -0.5) + 0.5).a * within.x * within.y;
    }
    return 1.0;
}

vec4 Shade(vec2 uv, vec4 colour) {
    vec4 own = Tint(Picture(uv));
    vec3 straight = own.rgb / max(own.a, 0.0001) * _Tint.rgb * _Panel.rgb;
    straight = pow(mix(straight, _Blend.rgb, _Blend.a), vec3(1.0 / max(_Gamma, 0.01)));
    float alpha = own.a * _Tint.a * _Panel.a * Inside();
    return vec4(straight * alpha, alpha);
}
