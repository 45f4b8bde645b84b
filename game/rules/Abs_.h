#pragma once

class GameController;

namespace GC {

// Base of all parts of a game session. The session creates, initialises and updates them in a fixed order.
//
// Several sessions can exist at the same time, so a part must not use a global game: it gets its session on
// construction and accesses it and the other parts through m_gc().
//
//   class GC_Skill : public Abs_ {
//   public:
//       using Abs_::Abs_;                       // takes the session
//       void Update() override { if (m_gc()->gc_time.f_time > 3) ... }
//   };
//   gc_skill = std::make_shared<GC::GC_Skill>(session);
//
// During construction the session is incomplete. Code that needs other parts belongs in Init.
class Abs_ {
public:
    Abs_() = default;  // without a session, for tests of the rules
    explicit Abs_(GameController& session) : m_session(&session) {}
    Abs_(const Abs_&) = default;
    Abs_& operator=(const Abs_&) { return *this; }  // copies values, but keeps the session
    virtual ~Abs_() = default;

    virtual void Init() {}
    virtual void Update() {}  // every frame while the session is playing

    GameController* m_gc() const { return m_session; }

private:
    GameController* m_session = nullptr;
};

}  // namespace GC
