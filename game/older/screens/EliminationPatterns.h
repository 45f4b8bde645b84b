#pragma once

#include "engine/draw/Drawable.h"
#include "game/ui/GenericMenuViewBtn.h"

#include <functional>
#include <string>
#include <vector>

// What remains of matches by elimination, in which each stage asked for a pattern of four cells.

// Cells count from 0, four to a line.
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

// Sixteen small cells that show one pattern.
class PatternSelector : public Component {
public:
    std::vector<Ref<Drawable>> sprs;  // by cell
    Ref<GenericMenuViewBtn> btn;

    void SetPattern(const EliminationPattern& pattern);
    void SetCallback(std::function<void()> callback) { btn->SetCallback(std::move(callback)); }
    void Bind(Binder& binder) override;
};
