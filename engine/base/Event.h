#pragma once

#include "engine/base/Tracked.h"

#include <fmt/format.h>

#include <array>
#include <cstring>
#include <functional>
#include <memory>
#include <string>
#include <utility>
#include <vector>

// Event<Args...>: a value that calls its listeners in the order of subscription.
//   static inline Event<Cell> OnTileLanded{"Board.OnTileLanded"};
//   Board::OnTileLanded.Add(this, &HudScreen::Refresh);      // until Remove or the end of the object
//   Listen(Board::OnTileLanded, &HudScreen::Refresh);        // Component.h: while it is enabled
//   OnTileLanded(cell);                                      // raises the event
//
// Raising uses a snapshot of the listeners: one added meanwhile is first called by the next raise, one removed
// meanwhile is still called, one whose object is gone is skipped. Removing an unknown listener does nothing.
// EventWithResult returns the result of the last listener.

// A hook that sees every named event. The driver uses it.
namespace EventTrace {
using Hook = void (*)(const char* name, const std::string& arguments);
inline Hook hook = nullptr;

template <class T>
std::string Describe(const T& value) {
    if constexpr (requires {
                      { value.Describe() } -> std::convertible_to<std::string>;
                  }) {
        return value.Describe();
    } else if constexpr (std::is_enum_v<T>) {
        return fmt::format("{}", static_cast<long long>(value));
    } else if constexpr (std::is_pointer_v<T>) {
        return value ? "object" : "none";
    } else if constexpr (fmt::is_formattable<T>::value) {
        return fmt::format("{}", value);
    } else {
        return "record";
    }
}
}  // namespace EventTrace

// The part of an event that doesn't depend on its argument types.
class EventListeners {
public:
    // Removes all entries of the owner.
    void Remove(const void* owner);
    void Clear();

    bool IsEmpty() const { return !m_listeners || m_listeners->empty(); }
    int Count() const { return m_listeners ? static_cast<int>(m_listeners->size()) : 0; }

    using Key = std::array<unsigned char, 24>;  // the bytes of a method or function pointer
    using AnyFunction = void (*)();             // cast back by the event that stored it

    struct Listener {
        void* m_owner = nullptr;
        Ref<const Tracked> m_trackedOwner;
        Key m_key{};
        AnyFunction m_call = nullptr;
        std::shared_ptr<void> m_closure;  // null for methods and functions
        bool IsGone() const { return m_trackedOwner.IsGone(); }
    };
    void Push(Listener entry);
    void RemoveLast(const void* owner, const Key& key);

protected:
    using List = std::vector<Listener>;

    EventListeners() = default;
    explicit EventListeners(const char* name) : s_name(name) {}

    template <class Method>
    static Key KeyOf(Method method) {
        static_assert(sizeof(Method) <= sizeof(Key));
        Key key{};
        std::memcpy(key.data(), &method, sizeof(method));
        return key;
    }
    template <class Method>
    static Method MethodOf(const Listener& entry) {
        Method method;
        std::memcpy(&method, entry.m_key.data(), sizeof(method));
        return method;
    }
    template <class Owner>
    static Ref<const Tracked> LifeOf(Owner* owner) {
        if constexpr (std::is_base_of_v<Tracked, Owner>) return Ref<const Tracked>(static_cast<const Tracked*>(owner));
        return {};
    }

    void PushAllOf(const EventListeners& other);

    const char* s_name = nullptr;
    std::shared_ptr<List> m_listeners;

private:
    List& ListToChange();
};

template <class Result, class... Args>
class EventWithResult : public EventListeners {
public:
    using Call = std::function<Result(Args...)>;

    EventWithResult() = default;
    explicit EventWithResult(const char* name) : EventListeners(name) {}

    template <class Owner, class Class>
    void Add(Owner* owner, Result (Class::*method)(Args...)) {
        Push(ListenerOf(owner, method));
    }
    template <class Owner, class Class>
    static Listener ListenerOf(Owner* owner, Result (Class::*method)(Args...)) {
        return Make(owner, KeyOf(method), [](const Listener& entry, Args... args) -> Result {
            const auto call = MethodOf<Result (Class::*)(Args...)>(entry);
            return (static_cast<Owner*>(entry.m_owner)->*call)(std::forward<Args>(args)...);
        });
    }
    // Methods that ignore the arguments.
    template <class Owner, class Class>
        requires(sizeof...(Args) > 0)
    void Add(Owner* owner, Result (Class::*method)()) {
        Push(ListenerOf(owner, method));
    }
    template <class Owner, class Class>
        requires(sizeof...(Args) > 0)
    static Listener ListenerOf(Owner* owner, Result (Class::*method)()) {
        return Make(owner, KeyOf(method), [](const Listener& entry, Args...) -> Result {
            return (static_cast<Owner*>(entry.m_owner)->*MethodOf<Result (Class::*)()>(entry))();
        });
    }
    // Closures: removed with their owner or by Remove(owner).
    template <class Owner>
    void Add(Owner* owner, Call call) {
        Push(Make(
            owner, {},
            [](const Listener& entry, Args... args) -> Result {
                return (*static_cast<Call*>(entry.m_closure.get()))(std::forward<Args>(args)...);
            },
            std::make_shared<Call>(std::move(call))));
    }
    void Add(Result (*function)(Args...)) {
        Push(Make<Tracked>(nullptr, KeyOf(function), [](const Listener& entry, Args... args) -> Result {
            return MethodOf<Result (*)(Args...)>(entry)(std::forward<Args>(args)...);
        }));
    }

    using EventListeners::Remove;
    // Removes the most recent matching entry.
    template <class Owner, class Method>
    void Remove(Owner* owner, Method method) {
        RemoveLast(static_cast<const void*>(owner), KeyOf(method));
    }
    void Remove(Result (*function)(Args...)) { RemoveLast(nullptr, KeyOf(function)); }

    // Copies the other event's current listeners. Ones added there later aren't included.
    void AddAllOf(const EventWithResult& other) { PushAllOf(other); }

    Result operator()(Args... args) const {
        if (s_name && EventTrace::hook) Trace(args...);
        // Copy on write: changes made during the call don't affect this list.
        const std::shared_ptr<List> walked = m_listeners;
        if constexpr (std::is_void_v<Result>) {
            if (!walked) return;
            for (const Listener& entry : *walked) {
                if (!entry.IsGone()) reinterpret_cast<Caller>(entry.m_call)(entry, args...);
            }
        } else {
            Result result{};
            if (!walked) return result;
            for (const Listener& entry : *walked) {
                if (!entry.IsGone()) result = reinterpret_cast<Caller>(entry.m_call)(entry, args...);
            }
            return result;
        }
    }

private:
    using Caller = Result (*)(const Listener&, Args...);

    template <class Owner>
    static Listener Make(Owner* owner, const Key& key, Caller call, std::shared_ptr<void> closure = nullptr) {
        void* address = const_cast<std::remove_const_t<Owner>*>(owner);
        return {address, LifeOf(owner), key, reinterpret_cast<AnyFunction>(call), std::move(closure)};
    }

    void Trace(const Args&... args) const {
        std::string text;
        ((text += text.empty() ? "" : ", ", text += EventTrace::Describe(args)), ...);
        EventTrace::hook(s_name, text);
    }
};

template <class... Args>
using Event = EventWithResult<void, Args...>;
