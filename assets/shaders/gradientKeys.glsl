// Five colours around a centre, on a widget as large as the screen. Positions are pixels from the lower left.
uniform vec4 _grad_color_1, _grad_color_2, _grad_color_3, _grad_color_4, _grad_color_5;
uniform float _grad_time_1, _grad_time_2, _grad_time_3, _grad_time_4, _grad_time_5;
uniform vec4 _CentrePoint, _Dimension;
uniform float _MinDist, _MaxDist;

vec4 Towards(vec4 before, vec4 next, float from, float to, float way) {
    return mix(before, next, clamp((way - from) / max(to - from, 0.0001), 0.0, 1.0));
}

vec4 Shade(vec2 uv, vec4 colour) {
    vec2 place = vec2(uv.x, 1.0 - uv.y) * _Dimension.xy;
    float way = (distance(place, _CentrePoint.xy) - _MinDist) / max(_MaxDist - _MinDist, 1.0);
    vec4 shown = Towards(_grad_color_1, _grad_color_2, _grad_time_1, _grad_time_2, way);
    shown = Towards(shown, _grad_color_3, _grad_time_2, _grad_time_3, way);
    shown = Towards(shown, _grad_color_4, _grad_time_3, _grad_time_4, way);
    shown = Towards(shown, _grad_color_5, _grad_time_4, _grad_time_5, way) * colour;
    return vec4(shown.rgb * shown.a, shown.a);
}
