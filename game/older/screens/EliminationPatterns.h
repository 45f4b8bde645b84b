#pragma once

#include "engine/draw/Drawable.h"
#include "game/ui/GenericMenuViewBtn.h"

#include <functional>
#include <string>
#include <vector>

// Patterns of four cells from an earlier match mode, in which each stage required one of them.

// Cells are numbered from 0, four per row.
struct EliminationPattern {
    std::vector<int> tiles;
};

class EliminationPatterns {
public:
    static const std::vector<EliminationPattern> patterns;
    static const EliminationPattern& Get(int i) { return patterns.at(static_cast<size_t>(i)); }
};

struct EliminationStageScore {
    std::string ID;
    int score = 0, finalScore = 0;
    std::vector<int> buildings;
};

// Shows a pattern as sixteen small cells.
class PatternSelector : public Component {
public:
    std::vector<Ref<Drawable>> sprs;  // by cell
    Ref<GenericMenuViewBtn> btn;

    void SetPattern(const EliminationPattern& pattern);
    void SetCallback(std::function<void()> callback) { btn->SetCallback(std::move(callback)); }
    void Bind(Binder& binder) override;
};
