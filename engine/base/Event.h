#pragma once

#include "engine/base/Tracked.h"

#include <fmt/format.h>

#include <array>
#include <cstring>
#include <functional>
#include <string>
#include <utility>
#include <vector>

// Event<Args...>: a value that calls its listeners in the order of subscription.
//   static inline Event<Cell> OnTileLanded{"Board.OnTileLanded"};
//   Board::OnTileLanded.Add(this, &HudScreen::Refresh);      // OnEnable
//   Board::OnTileLanded.Remove(this, &HudScreen::Refresh);   // OnDisable
//   OnTileLanded(cell);                                      // raises
//
// Raising walks the listeners as they were when it began: one added meanwhile waits for the next
// raise, one removed meanwhile is still called, one whose object is gone is skipped. Removing what
// was never added is fine. EventWithResult gives the last listener's result.

// Whoever wants to see each named event (the driver does) sets a hook here.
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

template <class Result, class... Args>
class EventWithResult {
public:
    using Call = std::function<Result(Args...)>;

    EventWithResult() = default;
    explicit EventWithResult(const char* name) : s_name(name) {}

    template <class Owner, class Class>
    void Add(Owner* owner, Result (Class::*method)(Args...)) {
        Push(owner, KeyOf(method),
             [owner, method](Args... args) -> Result { return (owner->*method)(std::forward<Args>(args)...); });
    }
    // Methods that don't care for the arguments.
    template <class Owner, class Class>
        requires(sizeof...(Args) > 0)
    void Add(Owner* owner, Result (Class::*method)()) {
        Push(owner, KeyOf(method), [owner, method](Args...) -> Result { return (owner->*method)(); });
    }
    // Closures: gone with their owner, or by Remove(owner).
    template <class Owner>
    void Add(Owner* owner, Call call) {
        Push(owner, {}, std::move(call));
    }
    void Add(Result (*function)(Args...)) { Push<Tracked>(nullptr, KeyOf(function), function); }

    // The last equal entry.
    template <class Owner, class Method>
    void Remove(Owner* owner, Method method) {
        RemoveLast(static_cast<const void*>(owner), KeyOf(method));
    }
    void Remove(Result (*function)(Args...)) { RemoveLast(nullptr, KeyOf(function)); }
    // All entries of that owner.
    template <class Owner>
    void Remove(Owner* owner) {
        const void* address = owner;
        Change([address](std::vector<Listener>& list) {
            std::erase_if(list, [address](const Listener& entry) { return entry.m_owner == address; });
        });
    }
    void Clear() {
        if (!IsEmpty()) Change([](std::vector<Listener>& list) { list.clear(); });
    }

    // Takes over the listeners that the other event has now; later ones are not heard through it.
    void AddAllOf(const EventWithResult& other) {
        if (other.IsEmpty()) return;
        std::shared_ptr<std::vector<Listener>> source = other.m_listeners;
        Change([&source](std::vector<Listener>& list) { list.insert(list.end(), source->begin(), source->end()); });
    }

    bool IsEmpty() const { return !m_listeners || m_listeners->empty(); }
    int Count() const { return m_listeners ? static_cast<int>(m_listeners->size()) : 0; }

    Result operator()(Args... args) const {
        if (s_name && EventTrace::hook) Trace(args...);
        // Holding the list keeps it as it is: whoever changes it meanwhile changes a copy.
        std::shared_ptr<std::vector<Listener>> walked = m_listeners;
        if constexpr (std::is_void_v<Result>) {
            if (!walked) return;
            for (const Listener& entry : *walked) {
                if (!entry.IsGone()) entry.m_call(args...);
            }
        } else {
            Result result{};
            if (!walked) return result;
            for (const Listener& entry : *walked) {
                if (!entry.IsGone()) result = entry.m_call(args...);
            }
            return result;
        }
    }

private:
    using Key = std::array<unsigned char, 24>;  // a method's or function's identity

    struct Listener {
        const void* m_owner = nullptr;
        Ref<const Tracked> m_life;
        Key m_key{};
        Call m_call;
        bool IsGone() const { return m_life.IsGone(); }
    };

    template <class Method>
    static Key KeyOf(Method method) {
        static_assert(sizeof(Method) <= sizeof(Key));
        Key key{};
        std::memcpy(key.data(), &method, sizeof(method));
        return key;
    }

    template <class Owner>
    void Push(Owner* owner, Key key, Call call) {
        Listener entry{owner, {}, key, std::move(call)};
        if constexpr (std::is_base_of_v<Tracked, Owner>) {
            entry.m_life = Ref<const Tracked>(static_cast<const Tracked*>(owner));
        }
        Change([&entry](std::vector<Listener>& list) { list.push_back(std::move(entry)); });
    }

    void RemoveLast(const void* owner, const Key& key) {
        if (IsEmpty()) return;
        Change([owner, &key](std::vector<Listener>& list) {
            for (size_t i = list.size(); i-- > 0;) {
                if (list[i].m_owner != owner || list[i].m_key != key) continue;
                list.erase(list.begin() + static_cast<std::ptrdiff_t>(i));
                return;
            }
        });
    }

    template <class Edit>
    void Change(Edit edit) {
        if (!m_listeners) {
            m_listeners = std::make_shared<std::vector<Listener>>();
        } else if (m_listeners.use_count() > 1) {
            m_listeners = std::make_shared<std::vector<Listener>>(*m_listeners);
        }
        std::erase_if(*m_listeners, [](const Listener& entry) { return entry.IsGone(); });
        edit(*m_listeners);
    }

    void Trace(const Args&... args) const {
        std::string text;
        ((text += text.empty() ? "" : ", ", text += EventTrace::Describe(args)), ...);
        EventTrace::hook(s_name, text);
    }

    const char* s_name = nullptr;
    std::shared_ptr<std::vector<Listener>> m_listeners;
};

template <class... Args>
using Event = EventWithResult<void, Args...>;
