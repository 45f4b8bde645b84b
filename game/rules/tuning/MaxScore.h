#pragma once

// The highest score that is possible on a board of 4 x 4 tiles without tools: until no two buildings can merge.
int MaxScore();
