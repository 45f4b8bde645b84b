#pragma once

// Seconds from the start of a match until its boards accept moves.
inline constexpr int MATCH_COUNTDOWN_SECONDS = 6;
