#pragma once

#include <functional>
#include <utility>
#include <vector>

#include "game/records/Range_Float.h"
#include "game/ui/LayoutTweener.h"

class Grid;
class Table;

// For the grid on the same object.
class TweenGrid : public LayoutTweener {
public:
    bool b_useAbsolute = false;  // all children start at from_absolute
    Vec3 from_absolute;
    Vec3 from_scale{1, 1, 1}, to_scale{1, 1, 1};
    bool b_useScaleCurve = false;  // otherwise perCurve is used for the scale too
    Curve perCurve_scale;
    bool b_compulsoryRange = false;  // these children take part even if they are outside the clip area
    Range_Int range_compulsory;
    bool b_ignoreRange = false;  // these children are not moved
    Range_Int range_ignore;
    bool b_reverse = false;  // starts with the last child
    bool b_alwaysRefreshPositions = false;

    // Called for a child when it has arrived, and again with each further update until the end.
    std::vector<std::function<void()>> per_OnFinished;

    void SetInclude(bool b, int first, int last);
    void SetExclude(bool b, int first, int last);
    float GetTotalDuration() override;
    void Bind(Binder& binder) override;

protected:
    void OnUpdate(float factor, bool isFinished) override;

private:
    Grid* GetGrid();
    void CalculateItemInfos(bool restart);
    std::vector<Vec3> RestingPlaces(const std::vector<SceneObject*>& items);
    float Value(float factor, int slot, const Curve& curve);
    bool IsIgnored(size_t index) const { return b_ignoreRange && range_ignore.IsBetween(static_cast<int>(index)); }
    void UpdateItem(size_t index, float factor, int slot);

    Ref<Grid> m_grid;
    // The rest positions of a snapping grid are known only by its children.
    std::vector<std::pair<Ref<SceneObject>, Vec3>> l_restPositions;
};

// For the one-column table on the same object.
class TweenTable : public LayoutTweener {
public:
    float GetTotalDuration() override;

protected:
    void OnUpdate(float factor, bool isFinished) override;

private:
    Table* GetTable();
    void CalculateItemInfos(bool reposition, bool restart);

    Ref<Table> m_table;
};

// Tweens the cell size of a grid.
class TweenGridDimension : public UITweener {
public:
    Vec2 from, to;
    bool b_reposition = false;  // updates the layout after each change

    void Bind(Binder& binder) override;

protected:
    void OnUpdate(float factor, bool isFinished) override;

private:
    Ref<Grid> m_grid;
};
