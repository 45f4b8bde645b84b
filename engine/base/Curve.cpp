#include "engine/base/Curve.h"

namespace {

// The first key at or after the time. Linear, because the lists are short.
template <class Keys>
size_t FindNext(const Keys& keys, float time) {
    size_t next = 0;
    while (next < keys.size() && keys[next].f_time < time) ++next;
    return next;
}

template <class Keys, class Value>
auto Blend(const Keys& keys, float time, Value value) {
    const size_t next = FindNext(keys, time);
    if (next == 0) return value(keys.front());
    if (next == keys.size()) return value(keys.back());
    const auto& from = keys[next - 1];
    const auto& to = keys[next];
    return Maths::Lerp(value(from), value(to), (time - from.f_time) / (to.f_time - from.f_time));
}

}  // namespace

float Curve::At(float time) const {
    if (l_keys.empty()) return 0;
    const size_t next = FindNext(l_keys, time);
    if (next == 0) return l_keys.front().f_value;
    if (next == l_keys.size()) return l_keys.back().f_value;
    const Key& from = l_keys[next - 1];
    const Key& to = l_keys[next];
    if (time == to.f_time) return to.f_value;
    const float span = to.f_time - from.f_time;
    const float t = (time - from.f_time) / span;
    const float t2 = t * t, t3 = t2 * t;
    return (2 * t3 - 3 * t2 + 1) * from.f_value + (t3 - 2 * t2 + t) * span * from.f_outSlope +
           (3 * t2 - 2 * t3) * to.f_value + (t3 - t2) * span * to.f_inSlope;
}

Colour Gradient::At(float time) const {
    Colour colour;
    if (!l_colours.empty()) {
        colour = Blend(l_colours, time, [](const ColourKey& key) { return key.m_colour; });
    }
    if (!l_alphas.empty()) {
        colour.a = Blend(l_alphas, time, [](const AlphaKey& key) { return key.f_alpha; });
    }
    return colour;
}
