#pragma once

// A moment taken apart, in the player's time zone or in UTC. Times themselves are Unix seconds as
// double, everywhere.
struct DateTime {
    static constexpr int DAY = 24 * 60 * 60, YEAR = 365 * DAY;  // in seconds

    int i_year = 1970, i_month = 1, i_day = 1;  // month and day count from 1
    int i_hour = 0, i_minute = 0, i_second = 0;
    double d_fraction = 0;  // of a second, below 1
    int i_weekDay = 4;      // 0 is Sunday; not read by the way back
    int i_yearDay = 0;      // from 0; not read by the way back

    static DateTime Local(double unixSeconds);
    static DateTime Utc(double unixSeconds);

    // Parts beyond their range carry over: day 32 is the next month, hour 24 the next day.
    double LocalToUnix() const;
    double UtcToUnix() const;

    // The midnight that began this day.
    DateTime Date() const;

    bool operator==(const DateTime&) const = default;
};
