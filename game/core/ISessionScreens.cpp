/*
 * Keeps m_current pointing at an object, a silent one by default, so callers need no null check.
 */
#include "game/core/ISessionScreens.h"

namespace {
ISessionScreens m_silent;
ISessionScreens* m_current = &m_silent;
}  // namespace

ISessionScreens& ISessionScreens::Current() { return *m_current; }

void ISessionScreens::SetCurrent(ISessionScreens* screens) { m_current = screens ? screens : &m_silent; }
