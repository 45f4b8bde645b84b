#pragma once

#include "game/records/Stage.h"

#include <array>
#include <string>

// Draws the content of the gift box after a stage: one item, or one to three different items for a video.
//
//   draw.ReadTable();             // once
//   draw.PickGifts(true, 12, 1);       // stage 12, for a video, first attempt
//   for (const GiftPicker::Result& goods : draw._Result) if (goods.selected) Pay(goods);
class GiftPicker {
public:
    struct Result {
        std::string name{};
        int number = 0;
        int percent = 0;
        bool selected = false;
    };
    std::array<Result, 3> _Result;  // candidates, some of them selected

    // Reads the configured table, or the packaged one if that is unusable.
    void ReadTable();
    void SetTable(Stage table) { _Stage = std::move(table); }
    // A stage without a row gets the normal gift of stage 1. Without any usable table, the box is empty.
    void PickGifts(bool isReward, int curStage, int times);

    int Count() const;  // number of selected items
    bool Has(std::string_view name) const;

private:
    bool calculateReward(bool isReward, int curStage, int times);
    bool resetResult(const std::vector<Stage::Data>& items);
    void Pick();

    Stage _Stage;
};
