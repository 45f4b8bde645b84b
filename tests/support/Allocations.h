#pragma once

// Counts what the program takes from the heap, to show that a busy path takes nothing.
namespace Allocations {
long Count();  // since the start, by the calling thread
}
