#pragma once

// Current versions of Pango search fonts on threads that a forked process lacks: it would wait for them forever.
namespace FontThreads {

// To be called first in a forked process.
void StartAgain();

}  // namespace FontThreads
