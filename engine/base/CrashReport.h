#pragma once

// If the program crashes or aborts, prints the signal and the call stack to standard error first. The program then ends
// by the same signal, so that the system can still write a core file.
//
// Each line ends with an address in a file, such as "veldaria(+0x1a2b3c)": addr2line -Cfe veldaria 0x1a2b3c finds the
// function, also in the release.
namespace CrashReport {

void Install();

}  // namespace CrashReport
