#pragma once

#include "game/records/Stage.h"

#include <array>
#include <string>

// Draws what lies in the box after a stage: one kind of goods, or for a video one to three different ones.
//
//   draw.ReadTable();             // once
//   draw.Draw(true, 12, 1);       // stage 12, won for a video, at the first attempt
//   for (const GiftDraw::Result& goods : draw._Result) if (goods.selected) Pay(goods);
class GiftDraw {
public:
    struct Result {
        std::string name{};
        int number = 0;
        int percent = 0;
        bool selected = false;
    };
    std::array<Result, 3> _Result;  // the list that was drawn from

    // That of the configuration. One that can't be used gives way to the one that came with the program.
    void ReadTable();
    void SetTable(Stage table) { _Stage = std::move(table); }
    // A stage without a row gets the plain gift of stage 1. Without any table the box is empty.
    void Draw(bool isReward, int curStage, int times);

    int Count() const;  // of chosen goods
    bool Has(std::string_view name) const;

private:
    bool calculateReward(bool isReward, int curStage, int times);
    bool resetResult(const std::vector<Stage::Data>& items);
    void Pick();

    Stage _Stage;
};
