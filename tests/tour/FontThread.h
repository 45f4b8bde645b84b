#pragma once

// Current versions of Pango search all fonts on one thread, which a forked process lacks: it would wait there forever.
namespace FontThread {

// To be called first in a forked process.
void StartAgain();

}  // namespace FontThread
