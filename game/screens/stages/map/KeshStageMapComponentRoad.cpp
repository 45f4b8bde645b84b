// Creates the objects of the road and activates the visible ones.

#include "engine/base/Log.h"
#include "game/screens/stages/map/KeshStageMapComponent.h"

#include <algorithm>

namespace {

constexpr Vec3 PERIOD_OFFSET{0, 457};  // the path repeats after six stages

}  // namespace

// Filled once; a second run would append the points to trs_line again. CopyScenery derives its
// amount from trs_line, so the points come first.
void KeshStageMapComponent::BuildRoad() {
    if (!trs_line.empty()) return;
    CopyPoints();
    CopyScenery();
}

// Extends the points already under lineParent, which must number at least 16. Each new one takes
// the place of the point 16 earlier, moved up by one period. Seven stages need 17 points: point 16
// is point 0 shifted by 457.
void KeshStageMapComponent::CopyPoints() {
    constexpr int POINTS_IN_PERIOD = 16;
    const int count = ItemIndex2LineCount(GetStageCount());
    SceneObject& first = *lineParent->Child(0);
    for (int i = lineParent->ChildCount(); i < count; ++i) {
        SceneObject& point = first.Copy(lineParent, true, false);
        point.SetLocalPosition(lineParent->Child(i - POINTS_IN_PERIOD)->LocalPosition() + PERIOD_OFFSET);
    }
    for (int i = 0; i < count; ++i) {
        SceneObject* point = lineParent->Child(i);
        point->SetName("line:" + std::to_string(i));
        trs_line.push_back(point);
    }
}

// Twelve pieces of scenery lie before the first point; then follow twenty per period, ten per row of stages.
void KeshStageMapComponent::CopyScenery() {
    constexpr int POINTS_BEFORE = 7, PERIOD_POINTS = 16, HALF_PERIOD_POINTS = 6, IN_ROW = 10, PIECES_IN_PERIOD = 20,
                  FIRST_ROW = 2;
    const int beyond = static_cast<int>(trs_line.size()) - POINTS_BEFORE;
    // Two rows per full period, and one more if over six points remain. With 17 points, beyond is
    // 10, which gives one row and 22 pieces; with 33 points it is 26, giving three rows and 42
    // pieces.
    const int rows = 2 * (beyond / PERIOD_POINTS) + (beyond % PERIOD_POINTS > HALF_PERIOD_POINTS ? 1 : 0);
    const int count = FIRST_ROW + IN_ROW * (rows + 1);
    SceneObject& first = *parent_scenery->Child(0);
    for (int i = parent_scenery->ChildCount(); i < count; ++i) {
        SceneObject& piece = first.Copy(parent_scenery, true, false);
        piece.SetLocalPosition(parent_scenery->Child(i - PIECES_IN_PERIOD)->LocalPosition() + PERIOD_OFFSET);
    }
}

void KeshStageMapComponent::BuildItems() {
    constexpr Vec3 ITEM_OFFSET{0, -20};
    const auto count = static_cast<size_t>(GetStageCount());
    // The stages are rebuilt just when their number has changed. BuildRoad must have run, as the
    // positions come from trs_line.
    if (items.size() == count) return;
    for (const Ref<UIStageItem>& item : items) item->Object().Destroy();
    items.clear();
    for (int stage = 1; stage <= GetStageCount(); ++stage) {
        SceneObject& object = prefab_StageItem->Copy(parent_stageitem, true, false);
        object.SetName("stage:" + std::to_string(stage));
        // Stage 4 lies past the first bend: its line count is 9, so it takes point 8. The world
        // position is copied because the parents differ; the offset is then added locally.
        object.SetPosition(trs_line[static_cast<size_t>(ItemIndex2LineCount(stage)) - 1]->Position());
        object.SetLocalPosition(object.LocalPosition() + ITEM_OFFSET);
        object.SetLocalScale(1);
        auto* item = object.Get<UIStageItem>();
        item->myIndex = stage;
        item->maxCount = GetStageCount();
        item->onClickStageItem = [this](int chosen) { OpenStage(chosen); };
        items.emplace_back(item);
    }
    ListPieces();
}

// --- visible part

void KeshStageMapComponent::ListPieces() {
    HidePieces();
    l_pieces.clear();
    for (const Ref<SceneObject>& parent : {lineParent, parent_scenery, parent_stageitem}) {
        for (SceneObject* object : parent->Children()) {
            // The prefab is a template and must stay out of the list. Stages destroyed just before
            // can still be among the children.
            if (object == prefab_StageItem || object->IsDestroyed()) continue;
            object->SetActive(false);
            l_pieces.push_back({object->LocalPosition().y, object});
        }
    }
    // The binary searches need this order. Heights from three parents are compared directly and
    // measured in lineParent, so the parents must share origin and scale.
    std::ranges::stable_sort(l_pieces, {}, &Piece::height);
}

void KeshStageMapComponent::HidePieces() {
    for (size_t i = i_firstSeen; i < i_endSeen; ++i) l_pieces[i].object->SetActive(false);
    i_firstSeen = i_endSeen = 0;
}

// The screen covers -1 to 1. Objects outside are inactive.
void KeshStageMapComponent::ShowPiecesInSight() {
    // A piece is judged by a single height although it has some size, so the margin activates it
    // before its edge enters the screen.
    constexpr float SIGHT_LIMIT = 1.2f;
    const float low = lineParent->PointToLocal({0, -SIGHT_LIMIT}).y,
                high = lineParent->PointToLocal({0, SIGHT_LIMIT}).y;
    const auto begin = l_pieces.begin();
    // Finds the range from first up to, but excluding, end: heights 0, 100, 200 and 300 with
    // limits 50 and 250 give 1 and 3. An empty list gives 0 and 0, which ends at the comparison
    // below.
    const auto first = static_cast<size_t>(std::ranges::upper_bound(l_pieces, low, {}, &Piece::height) - begin);
    const auto end = static_cast<size_t>(std::ranges::lower_bound(l_pieces, high, {}, &Piece::height) - begin);
    if (first == i_firstSeen && end == i_endSeen) return;
    for (size_t i = i_firstSeen; i < i_endSeen; ++i) {
        // Pieces in both ranges stay active: going from 1-3 to 2-4 switches off piece 1 and
        // switches on piece 3.
        if (i < first || i >= end) l_pieces[i].object->SetActive(false);
    }
    for (size_t i = first; i < end; ++i) l_pieces[i].object->SetActive(true);
    i_firstSeen = first;
    i_endSeen = end;
}
