#pragma once

namespace Log {

// Begins each line with date and time, and writes out its level: for a program whose log is kept.
void SetTimestamps(bool enabled);

}  // namespace Log
