#pragma once

#include <functional>
#include <utility>

template <class Callback, class... Args>
void CallIfSet(const Callback& callback, const Args&... args) {
    if (callback) callback(args...);
}

// Clears the slot before the call, so that the callback may set a new one.
template <class... Args>
void ClearAndCall(std::function<void(Args...)>& slot, const std::type_identity_t<Args>&... args) {
    if (const auto kept = std::exchange(slot, nullptr)) kept(args...);
}
