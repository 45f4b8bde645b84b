#pragma once

#include <cstdint>

// Calendar date and time of day, in the player's time zone or in UTC. Points in time are Unix seconds (double).
struct DateTime {
    static constexpr int SECONDS_PER_DAY = 24 * 60 * 60, SECONDS_PER_YEAR = 365 * SECONDS_PER_DAY;

    int i_year = 1970, i_month = 1, i_day = 1;  // month and day start at 1
    int i_hour = 0, i_minute = 0, i_second = 0;
    double d_secondFraction = 0;  // of a second, below 1
    int i_weekDay = 4;            // 0 is Sunday; not read by the way back
    int i_yearDay = 0;            // from 0; not read by the way back

    static DateTime Local(double unixSeconds);
    static DateTime Utc(double unixSeconds);

    // Values out of range carry over: hour 24 is the next day.
    double LocalToUnix() const;
    double UtcToUnix() const;

    // The start of this day.
    DateTime Date() const;

    // Steps of 100 ns since the year 1, without regard to the time zone.
    static constexpr int64_t TICKS_PER_SECOND = 10'000'000, TICKS_PER_DAY = SECONDS_PER_DAY * TICKS_PER_SECOND;
    int64_t Ticks() const;

    bool operator==(const DateTime&) const = default;
};
