/*
 * Erases the type of a callable by pairing a raw buffer with a pointer to a constant table of
 * three functions, one table for each held type. The converting constructor decides at compile
 * time whether the callable lives in the buffer or the buffer only holds a pointer to it, and the
 * table's functions repeat that decision through FITS. The table pointer doubles as the mark for
 * emptiness, so the buffer means something only while the pointer is set. A move hands over the
 * content and empties the source.
 */
#pragma once

#include <cstddef>
#include <functional>
#include <new>
#include <type_traits>
#include <utility>

// A callback stored inside its owner, so that building a timeline doesn't allocate. Only captures larger than Room
// bytes use the heap. An empty std::function or null pointer makes an empty call.
template <class Signature, size_t Room = 64>
class InlineCall;

template <class Result, class... Args, size_t Room>
class InlineCall<Result(Args...), Room> {
public:
    InlineCall() = default;
    InlineCall(std::nullptr_t) {}
    template <class Function>
        requires(!std::is_same_v<std::remove_cvref_t<Function>, InlineCall> &&
                 std::is_invocable_r_v<Result, std::decay_t<Function>&, Args...>)
    InlineCall(Function&& function) {
        using Held = std::decay_t<Function>;
        // A lambda without captures also compares with nullptr, through its conversion to a
        // function pointer, so class types are excluded and only real pointers are tested.
        if constexpr (std::is_constructible_v<bool, Held> && requires { function == nullptr; } &&
                      !std::is_class_v<Held>) {
            if (function == nullptr) return;
        } else if constexpr (IsStdFunction<Held>::value) {
            if (!function) return;
        }
        if constexpr (FITS<Held>) {
            ::new (static_cast<void*>(m_room)) Held(std::forward<Function>(function));
        } else {
            ::new (static_cast<void*>(m_room)) Held*(new Held(std::forward<Function>(function)));
        }
        m_kind = &KIND<Held>;
    }
    InlineCall(InlineCall&& other) noexcept { MoveFrom(other); }
    InlineCall& operator=(InlineCall&& other) noexcept {
        if (this == &other) return *this;
        Clear();
        MoveFrom(other);
        return *this;
    }
    ~InlineCall() { Clear(); }

    void Clear() {
        // The pointer is cleared first, so a destructor that reaches back to this object finds it
        // empty and doesn't destroy twice.
        if (const Kind* kind = std::exchange(m_kind, nullptr)) kind->m_destroy(m_room);
    }
    explicit operator bool() const { return m_kind; }
    // Must not be called while empty: m_kind is dereferenced without a test.
    Result operator()(Args... args) { return m_kind->m_call(m_room, std::forward<Args>(args)...); }

private:
    struct Kind {
        Result (*m_call)(void*, Args&&...);
        void (*m_move)(void* from, void* to);  // leaves the source empty
        void (*m_destroy)(void*);
    };

    template <class Held>
    struct IsStdFunction : std::false_type {};
    template <class Other>
    struct IsStdFunction<std::function<Other>> : std::true_type {};

    // Moving an InlineCall is noexcept, so a type whose own move may throw goes to the heap, where
    // a move just copies the pointer.
    template <class Held>
    static constexpr bool FITS = sizeof(Held) <= Room && alignof(Held) <= alignof(std::max_align_t) &&
                                 std::is_nothrow_move_constructible_v<Held>;

    template <class Held>
    static Held& In(void* room) {
        if constexpr (FITS<Held>)
            return *static_cast<Held*>(room);
        else
            return **static_cast<Held**>(room);
    }
    template <class Held>
    static Result Call(void* room, Args&&... args) {
        if constexpr (std::is_void_v<Result>)
            In<Held>(room)(std::forward<Args>(args)...);
        else
            return In<Held>(room)(std::forward<Args>(args)...);
    }
    template <class Held>
    static void Move(void* from, void* to) {
        if constexpr (FITS<Held>) {
            ::new (to) Held(std::move(In<Held>(from)));
            // MoveFrom has already emptied the source's m_kind, so nothing else would destroy the
            // moved-from object.
            In<Held>(from).~Held();
        } else {
            ::new (to) Held*(*static_cast<Held**>(from));
        }
    }
    template <class Held>
    static void Destroy(void* room) {
        if constexpr (FITS<Held>)
            In<Held>(room).~Held();
        else
            delete *static_cast<Held**>(room);
    }
    template <class Held>
    static constexpr Kind KIND{&Call<Held>, &Move<Held>, &Destroy<Held>};

    // This object must be empty, because a callable still in m_room would be overwritten without
    // being destroyed.
    void MoveFrom(InlineCall& other) {
        m_kind = std::exchange(other.m_kind, nullptr);
        if (m_kind) m_kind->m_move(other.m_room, m_room);
    }

    const Kind* m_kind = nullptr;
    alignas(std::max_align_t) std::byte m_room[Room];
};
