#pragma once

#include <functional>
#include <utility>

template <class Callback, class... Args>
void RunIfAny(const Callback& callback, const Args&... args) {
    if (callback) callback(args...);
}

// The slot is emptied first: what runs may fill it anew.
template <class... Args>
void RunOnce(std::function<void(Args...)>& slot, const std::type_identity_t<Args>&... args) {
    if (const auto kept = std::exchange(slot, nullptr)) kept(args...);
}
