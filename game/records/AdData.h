#pragma once

#include <string>

// How many videos were watched for one thing.
struct AdData {
    int i_count = 0;
    std::string s_ID;

    template <class Binder>
    void Bind(Binder& binder) {
        binder.Field("i_count", i_count);
        binder.Field("s_ID", s_ID);
    }
};
