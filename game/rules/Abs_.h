#pragma once

class GameController;

namespace GC {

// Base of all parts of a session, which the session makes, initialises and updates in its fixed order.
//
// Several sessions may live at once, so a part never asks for "the" game: it gets its own when it is made,
// and finds that and the other parts by m_gc().
//
//   class GC_Skill : public Abs_ {
//   public:
//       using Abs_::Abs_;                       // takes the session
//       void Update() override { if (m_gc()->gc_time.f_time > 3) ... }
//   };
//   gc_skill = std::make_shared<GC::GC_Skill>(session);
//
// While the parts are made the session isn't whole: what needs it waits for Init.
class Abs_ {
public:
    Abs_() = default;  // without a session: rules alone
    explicit Abs_(GameController& session) : m_session(&session) {}
    Abs_(const Abs_&) = default;
    Abs_& operator=(const Abs_&) { return *this; }  // values change, the session stays
    virtual ~Abs_() = default;

    virtual void Init() {}
    virtual void Update() {}  // each frame while the session plays

    GameController* m_gc() const { return m_session; }

private:
    GameController* m_session = nullptr;
};

}  // namespace GC
