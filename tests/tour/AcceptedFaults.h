#pragma once

#include "tests/tour/ScreenCheck.h"

// Intended exceptions.
bool IsAccepted(const ScreenCheck::Fault& fault);     // of ScreenCheck
bool IsAcceptedTap(const ScreenCheck::Fault& fault);  // of Taps

std::vector<ScreenCheck::Fault> FindUnexpectedFaults();  // on the current screen
