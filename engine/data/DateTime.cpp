#include "engine/data/DateTime.h"

#include <ctime>

namespace {

// The range that the C library supports: about the years -2000 to 9999.
constexpr double MIN_UNIX_SECONDS = -1.2e11, MAX_UNIX_SECONDS = 2.5e11;

DateTime FromUnix(double unixSeconds, std::tm* (*split)(const std::time_t*, std::tm*)) {
    const double seconds = unixSeconds > MIN_UNIX_SECONDS ? std::min(unixSeconds, MAX_UNIX_SECONDS) : MIN_UNIX_SECONDS;
    const double whole = std::floor(seconds);
    const auto time = static_cast<std::time_t>(whole);
    std::tm parts{};
    split(&time, &parts);
    return {parts.tm_year + 1900, parts.tm_mon + 1, parts.tm_mday, parts.tm_hour, parts.tm_min,
            parts.tm_sec,         seconds - whole,  parts.tm_wday, parts.tm_yday};
}

double ToUnix(const DateTime& date, std::time_t (*join)(std::tm*)) {
    std::tm parts{};
    parts.tm_year = date.i_year - 1900;
    parts.tm_mon = date.i_month - 1;
    parts.tm_mday = date.i_day;
    parts.tm_hour = date.i_hour;
    parts.tm_min = date.i_minute;
    parts.tm_sec = date.i_second;
    parts.tm_isdst = -1;  // let the library determine daylight saving time
    return static_cast<double>(join(&parts)) + date.d_secondFraction;
}

}  // namespace

DateTime DateTime::Local(double unixSeconds) { return FromUnix(unixSeconds, &localtime_r); }
DateTime DateTime::Utc(double unixSeconds) { return FromUnix(unixSeconds, &gmtime_r); }

double DateTime::LocalToUnix() const { return ToUnix(*this, &std::mktime); }
double DateTime::UtcToUnix() const { return ToUnix(*this, &timegm); }

DateTime DateTime::Date() const {
    DateTime date = *this;
    date.i_hour = date.i_minute = date.i_second = 0;
    date.d_secondFraction = 0;
    return date;
}

int64_t DateTime::Ticks() const {
    constexpr int64_t SECONDS_BEFORE_1970 = 62'135'596'800;  // since the year 1
    return (static_cast<int64_t>(UtcToUnix()) + SECONDS_BEFORE_1970) * TICKS_PER_SECOND;
}
