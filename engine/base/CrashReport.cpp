#include "engine/base/CrashReport.h"

#include "engine/base/Build.h"

#include <execinfo.h>
#include <unistd.h>

#include <csignal>
#include <cstddef>
#include <cstring>

namespace CrashReport {
namespace {

constexpr int MAX_FRAMES = 64;

#ifdef BUILD_SANITIZER
constexpr bool HAS_SANITIZERS = true;
#else
constexpr bool HAS_SANITIZERS = false;
#endif

const char* NameOf(int signal) {
    switch (signal) {
        case SIGABRT: return "SIGABRT";
        case SIGBUS: return "SIGBUS";
        case SIGFPE: return "SIGFPE";
        case SIGILL: return "SIGILL";
        default: return "SIGSEGV";
    }
}

void Print(const char* text) { [[maybe_unused]] const ssize_t written = write(STDERR_FILENO, text, std::strlen(text)); }

// Called inside a signal handler, perhaps while the heap is damaged or locked: must not allocate memory.
void Report(int signal) {
    Print("Crashed in version ");
    Print(Build::Version());
    Print(" with ");
    Print(NameOf(signal));
    Print(":\n");
    void* frames[MAX_FRAMES];
    backtrace_symbols_fd(frames, backtrace(frames, MAX_FRAMES), STDERR_FILENO);
    raise(signal);  // the default action, as soon as this handler returns
}

}  // namespace

void Install() {
    if constexpr (HAS_SANITIZERS) return;  // they print better reports

    void* frame = nullptr;
    backtrace(&frame, 1);  // the first call loads a library, which isn't possible after a crash

    // After a stack overflow, the handler needs another stack. Only the main thread has one.
    static std::byte stack[64 * 1024];
    const stack_t alternate{.ss_sp = stack, .ss_flags = 0, .ss_size = sizeof stack};
    sigaltstack(&alternate, nullptr);

    struct sigaction action{};
    action.sa_handler = Report;
    action.sa_flags = static_cast<int>(SA_ONSTACK | SA_RESETHAND);
    for (const int signal : {SIGABRT, SIGBUS, SIGFPE, SIGILL, SIGSEGV}) sigaction(signal, &action, nullptr);
}

}  // namespace CrashReport
