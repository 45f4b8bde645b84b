#pragma once

// A range of values, both ends included.
struct Range_Float {
    float from = 0, to = 0;
    float current = 0;   // the last value drawn

    template <class Binder>
    void Bind(Binder& binder) {
        binder.Field("from", from);
        binder.Field("to", to);
        binder.Field("current", current);
    }
};
