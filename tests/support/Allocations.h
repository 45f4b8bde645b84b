#pragma once

// Counts heap allocations, to show that a hot path makes none.
namespace Allocations {
long Count();  // by the calling thread since the start
}
