#pragma once

namespace Log {

// For a program whose log is kept: begins each line with date and time, and writes out its level. If standard error is
// the system's journal, which records the time itself, lines begin with their priority instead ("<4>" for a warning).
void SetTimestamps(bool enabled);

}  // namespace Log
