#include "engine/base/CrashReport.h"

#include <gtest/gtest.h>
#include <sys/resource.h>

#include <csignal>
#include <cstdlib>

namespace {

void WriteToNull() {
    volatile int* volatile nowhere = nullptr;
    *nowhere = 1;
}

void OverflowStack() {
    static void (*volatile next)() = OverflowStack;
    volatile char page[4096];
    page[0] = 1;
    next();
    page[1] = page[0];  // after the call, so that it isn't optimised into a loop
}

TEST(CrashReportDeathTest, PrintsTheCallStackAndEndsByTheSameSignal) {
#ifdef BUILD_SANITIZER
    GTEST_SKIP() << "the sanitizers print reports of their own";
#endif
    struct Case {
        void (*m_crash)();
        int i_signal;
        const char* s_report;
    };
    for (const Case& crash : {Case{std::abort, SIGABRT, "with SIGABRT:\n.*rules_tests"},
                              Case{WriteToNull, SIGSEGV, "with SIGSEGV:\n.*rules_tests"},
                              Case{OverflowStack, SIGSEGV, "with SIGSEGV:\n.*rules_tests"}}) {
        const auto run = [&] {
            const rlimit noCoreFile{};
            setrlimit(RLIMIT_CORE, &noCoreFile);
            CrashReport::Install();
            crash.m_crash();
        };
        EXPECT_EXIT(run(), testing::KilledBySignal(crash.i_signal), crash.s_report);
    }
}

}  // namespace
