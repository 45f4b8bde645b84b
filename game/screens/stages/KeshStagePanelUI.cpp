#include "game/screens/stages/KeshStagePanelUI.h"

#include "engine/base/Random.h"
#include "engine/data/Binder.h"
#include "engine/data/Format.h"
#include "engine/data/Texts.h"
#include "engine/draw/Screen.h"
#include "engine/motion/Timeline.h"
#include "engine/scene/Template.h"
#include "engine/widgets/Collider.h"
#include "game/model/shell/LocalizationController.h"
#include "game/model/sound/AudioSet.h"
#include "game/rules/BoardEvents.h"
#include "game/screens/root/Flights.h"
#include "game/screens/root/HintManager.h"
#include "game/screens/stages/StageInfoDesc.h"
#include "game/session/GameController.h"
#include "game/session/KeshLevelAimsController.h"
#include "game/ui/WhenWide.h"

REGISTER_COMPONENT(KeshStagePanelUI);

namespace {

constexpr const char* timeTargetStr = "Time Left";
constexpr float ROW_WIDTH = 494, ITEM_WIDTH = 158, ITEM_HEIGHT = 144;
constexpr float GAP = 6;  // above the items
constexpr float TOUCH_HEIGHT = 88;

bool IsPlaying() { return GameController::Instance && GameController::Instance->m_state == GameState::Playing; }

}  // namespace

void KeshStagePanelUI::Row::Bind(Binder& binder) {
    FIELD(go);
    FIELD(background);
    FIELD(star);
    FIELD(label);
    FIELD(GuideFinger);
}

void KeshStagePanelUI::Bind(Binder& binder) {
    Component::Bind(binder);
    binder.Field("timeBar", m_timeRow);
    binder.Field("scoreBar", m_scoreRow);
    FIELD(scoreAim);
    FIELD(buildGrid);
    binder.Field("texturePrefab", s_texturePrefab);
    FIELD(timerCounterAnim);
    FIELD(cellHeight);
    FIELD(scalingScale);
}

void KeshStagePanelUI::OnEnable() {
    Listen(GameController::OnScoreChange, &KeshStagePanelUI::ScoreTargetChange);
    Listen(BoardEvents::OnStageMerge, &KeshStagePanelUI::SetFrom);
    Listen(KeshLevelAimsController::OnScoreReached, &KeshStagePanelUI::LightingScoreStar);
    Listen(KeshLevelAimsController::OnBuilding, &KeshStagePanelUI::RefreshItemsUI);
    Listen(KeshLevelAimsController::OnIceBroken, &KeshStagePanelUI::RefreshIceItemsUI);
    Listen(KeshLevelAimsController::OnUndone, &KeshStagePanelUI::Rewind);
    Listen(LocalizationController::OnLocalizationUpdate, &KeshStagePanelUI::ShowTime);
}

// --- creation for a stage

void KeshStagePanelUI::Row::Reset(bool isShown) {
    go->SetActive(isShown);
    star->SetSpriteName(TargetTextureItem::NOT_DONE_ICON);
}

void KeshStagePanelUI::InitPanel(const LevelConfigData& levelConfig) {
    m_timeRow.Reset(levelConfig.restricts && levelConfig.restricts->time > 0);
    m_scoreRow.Reset(levelConfig.target.score > 0);
    ShowTime();
    scoreAim->Begin(levelConfig.target.score);
    AddItems(levelConfig);
    ResetLayoutScale();
}

TargetTextureItem& KeshStagePanelUI::AddItem() {
    SceneObject& object = *Template::MakeFrom(s_texturePrefab, buildGrid);
    TargetTextureList.push_back(object.Get<TargetTextureItem>());
    return *TargetTextureList.back();
}

void KeshStagePanelUI::AddItems(const LevelConfigData& levelConfig) {
    for (const Ref<TargetTextureItem>& item : TargetTextureList) {
        if (item) item->Object().DestroyNow();
    }
    TargetTextureList.clear();
    for (const auto& aim : levelConfig.target.buildingTarget) {
        AddItem().Init(aim.count, aim.buildinglvl, levelConfig.mapid);
    }
    if (levelConfig.target.clearFreezeCount) AddIceItems(levelConfig);
}

// One item for all cells of the same level and strength, in the order of their first occurrence.
void KeshStagePanelUI::AddIceItems(const LevelConfigData& levelConfig) {
    const auto& cells = levelConfig.tileProperties;
    const auto isFrozen = [](const auto& cell) { return cell && cell->type == TileProperty::TILE_TYPE::FREEZE; };
    for (const auto& cell : cells) {
        const auto isOfCell = [&cell](const auto& item) { return item->IsSameIce(*cell); };
        if (!isFrozen(cell) || std::ranges::any_of(TargetTextureList, isOfCell)) continue;
        const auto count = std::ranges::count_if(cells, [&](const auto& other) {
            return isFrozen(other) && other->level == cell->level && other->count == cell->count;
        });
        AddItem().InitBlock(*cell, static_cast<int>(count), levelConfig.mapid);
    }
}

// --- its size

void KeshStagePanelUI::ResetLayoutScale(float largestItem) {
    constexpr float ROW_SCALE = 0.7f, MAX_WIDTH = 400;
    const float room = WhenWide::IsWide(Object()) ? 240 : 182;  // height
    scalingScale = 1;
    const float width = ITEM_WIDTH * static_cast<float>(std::max<size_t>(TargetTextureList.size(), 1));
    const float height = room - GAP - cellHeight * static_cast<float>(CountRows());
    ApplyScale(ROW_SCALE, std::min({largestItem, MAX_WIDTH / width, height / ITEM_HEIGHT}));
}

void KeshStagePanelUI::ChangeLayoutScale(bool hasRoom) {
    const bool isTall = Screen::Height() >= 2 * Screen::Width();
    const bool hasTime = m_timeRow.go->IsActiveSelf(), hasScore = m_scoreRow.go->IsActiveSelf();
    const size_t items = TargetTextureList.size();
    scalingScale = 1;
    if (isTall) {
        if ((hasTime || hasScore) && items >= 4) scalingScale = 0.7f;
    } else if (items > 0 && (hasTime || hasScore)) {
        scalingScale = hasTime && hasScore && items >= 4 ? 0.55f : 0.65f;
    } else if (items >= 4) {
        scalingScale = 0.7f;
    }
    // Wide windows enlarge everything, which a narrower row leaves room for.
    constexpr float MAX_ROW_SCALE = 0.75f, MAX_ITEM_SCALE = 0.9f;
    ApplyScale(hasRoom ? std::min(scalingScale, MAX_ROW_SCALE) : scalingScale,
               hasRoom ? std::min(scalingScale, MAX_ITEM_SCALE) : scalingScale);
}

void KeshStagePanelUI::GrowFrom(Vec2 scale, float seconds) {
    const auto grow = [this, scale, to = m_scale](float way) {
        const Vec2 now = Maths::LerpUnclamped(scale, to, way);
        ApplyScale(now.x, now.y);
    };
    grow(0);
    Tween::Float(0, 1, static_cast<double>(seconds), grow).SetTarget(this);
}

void KeshStagePanelUI::ApplyScale(float rows, float items) {
    m_scale = {rows, items};
    for (const Row* row : {&m_timeRow, &m_scoreRow}) {
        row->background->SetSize(static_cast<int>(ROW_WIDTH * rows), row->background->Height());
    }
    buildGrid->SetLocalScale(items);
    Arrange();
}

// As high as a finger: the first row also reacts above itself, the second one below.
void KeshStagePanelUI::Row::MakeTouchable(bool isFirst) const {
    auto* area = go->Get<Collider>();
    area->v2_size = {static_cast<float>(background->Width()), TOUCH_HEIGHT};
    area->v2_centre = {0, isFirst ? TOUCH_HEIGHT / 4 : -TOUCH_HEIGHT / 4};
}

// Stacks the visible rows.
void KeshStagePanelUI::Arrange() {
    float y = 0;
    for (const Row* row : {&m_timeRow, &m_scoreRow}) {
        if (!row->go->IsActiveSelf()) continue;
        row->go->SetLocalPosition({0, y, 0});
        row->MakeTouchable(y == 0);
        y -= cellHeight;
    }
    buildGrid->SetLocalPosition({0, y + cellHeight / 2 - GAP - ITEM_HEIGHT / 2 * ItemScale(), 0});
    const float first = -ITEM_WIDTH * static_cast<float>(TargetTextureList.size() - 1) / 2;
    for (size_t i = 0; i < TargetTextureList.size(); ++i) {
        TargetTextureList[i]->Object().SetLocalPosition({first + ITEM_WIDTH * static_cast<float>(i), 0, 0});
    }
}

int KeshStagePanelUI::CountRows() const { return m_timeRow.go->IsActiveSelf() + m_scoreRow.go->IsActiveSelf(); }

float KeshStagePanelUI::Height() const {
    return cellHeight * static_cast<float>(CountRows()) +
           (TargetTextureList.empty() ? 0 : GAP + ITEM_HEIGHT * ItemScale());
}

float KeshStagePanelUI::Width() const {
    const float rows = CountRows() > 0 ? static_cast<float>(m_timeRow.background->Width()) : 0;
    return std::max(rows, BuildingsWidth());
}

float KeshStagePanelUI::BuildingsWidth() const {
    return ITEM_WIDTH * ItemScale() * static_cast<float>(TargetTextureList.size());
}

// Uses the layout position, because a goal may still be returning from its description.
StageAims::Areas KeshStagePanelUI::GetAreas() const {
    constexpr float NUMBERS_OVERHANG = 16;  // extend below the items
    const float top = cellHeight / 2, bottom = top - Height() - NUMBERS_OVERHANG * ItemScale();
    const auto area = [bottom, this](float width, float high) {
        const Vec3 first = Object().PointToWorld({-width / 2, bottom, 0}),
                   last = Object().PointToWorld({width / 2, high, 0});
        return Rect{first.x, first.y, last.x - first.x, last.y - first.y};
    };
    const float touchable = CountRows() > 0 ? cellHeight * static_cast<float>(CountRows() - 1) + TOUCH_HEIGHT : 0;
    return {area(Width(), top), area(BuildingsWidth(), top - touchable)};
}

// --- remaining time

std::string KeshStagePanelUI::GetTime(int seconds) {
    const int shown = std::max(seconds, 0);
    return fmt::format("{:02}:{:02}", shown / 60, shown % 60);
}

void KeshStagePanelUI::ShowTime() {
    const KeshLevelAimsController& aims = *KeshLevelAimsController::Instance;
    const char* look = aims.timer > 0 ? "[F98630FF]{0}[-]" : "{0}";
    i_secondsShown = aims.SecondsLeft();
    const std::string time = Format::Text(look, GetTime(i_secondsShown));
    m_timeRow.label->SetText(Format::Text(Texts::Get("named_value"), Texts::Get(timeTargetStr), time));
}

void KeshStagePanelUI::OnFrame() {
    if (!m_timeRow.go->IsActiveSelf() || KeshLevelAimsController::Instance->SecondsLeft() == i_secondsShown) return;
    ShowTime();
    if (IsPlaying()) PlayCountdown();
}

void KeshStagePanelUI::PlayCountdown() {
    constexpr int LAST_SECONDS = 10;
    if (i_secondsShown > LAST_SECONDS) return;
    const bool isOver = i_secondsShown == 0;
    timerCounterAnim->Play(isOver ? "finalCount" : "normalCount");
    AudioSet::playSFX(isOver ? "countdown_zero" : "countdown_normal");
}

// --- the score

void KeshStagePanelUI::SetFrom(int /*level*/, bool /*wasFrozen*/, Vec3 from) { localFrom = from; }

void KeshStagePanelUI::ScoreTargetChange() {
    if (!m_scoreRow.go->IsActiveInHierarchy()) return;
    if (!scoreAim->IsReached() && Flights::Instance)
        Flights::Instance->DoLevelScoreFlyOnly(localFrom, m_scoreRow.label->Object().Position(), {});
}

bool KeshStagePanelUI::Row::LightStar() {
    if (!go->IsActiveInHierarchy() || star->SpriteName() == TargetTextureItem::DONE_ICON) return false;
    star->SetSpriteName(TargetTextureItem::DONE_ICON);
    if (auto* hop = star->Object().Get<UITweenerAnimation>()) hop->Play("star");
    return true;
}

void KeshStagePanelUI::LightingScoreStar() {
    if (m_scoreRow.LightStar() && Flights::Instance) {
        Flights::Instance->DoLevelEndVFX(m_scoreRow.star->Object().Position(), &m_scoreRow.star->Object());
    }
}

// --- the buildings

void KeshStagePanelUI::RefreshItemsUI(int buildLv, Vec3 worldFrom) {
    const int missing = KeshLevelAimsController::Instance->Missing(buildLv);
    for (const Ref<TargetTextureItem>& item : TargetTextureList) {
        if (item->IsBuilding(buildLv)) return item->SetMissing(missing, worldFrom);
    }
}

void KeshStagePanelUI::Rewind(int buildLv) { RefreshItemsUI(buildLv, localFrom); }

// Counts in the running session, because a flight to the stage's country has replaced the one that opened the card.
void KeshStagePanelUI::RefreshIceItemsUI(int /*buildLv*/, Vec3 worldFrom) {
    const auto& cells = GameController::Instance->CurLevelConfigData->tileProperties;
    for (const Ref<TargetTextureItem>& item : TargetTextureList) {
        if (!item->IsIce()) continue;
        const auto left = std::ranges::count_if(cells, [&item](const auto& cell) {
            return cell && cell->type == TileProperty::TILE_TYPE::FREEZE && item->IsSameIce(*cell);
        });
        item->SetMissing(static_cast<int>(left), worldFrom);
    }
}

bool KeshStagePanelUI::FinishAllTarget() const {
    return std::ranges::all_of(TargetTextureList, [](const auto& item) { return item->IsFinish(); });
}

void KeshStagePanelUI::ShowSucceedUI() {
    m_scoreRow.star->SetSpriteName(TargetTextureItem::DONE_ICON);
    m_timeRow.LightStar();
    for (const Ref<TargetTextureItem>& item : TargetTextureList) item->ShowSucceedUI();
}

// --- animated finger

// Before the game starts, all goals are open, including the time.
Hint* KeshStagePanelUI::DrawGuideFinger() const {
    std::vector<Hint*> fingers;
    const bool isPlaying = IsPlaying();
    const KeshLevelAimsController* aims = KeshLevelAimsController::Instance;
    const bool isScoreOpen = !isPlaying || !aims || !aims->IsAchiveScore();
    if (m_scoreRow.go->IsActiveSelf() && isScoreOpen) fingers.push_back(m_scoreRow.GuideFinger);
    if (m_timeRow.go->IsActiveSelf() && !isPlaying) fingers.push_back(m_timeRow.GuideFinger);

    std::vector<Hint*> items;
    for (const Ref<TargetTextureItem>& item : TargetTextureList) {
        if (!isPlaying || !item->IsFinish()) items.push_back(item->GuideFinger);
    }
    const auto draw = [](const std::vector<Hint*>& from) {
        return from.empty() ? nullptr
                            : from[static_cast<size_t>(Random::Effects().Int(0, static_cast<int>(from.size())))];
    };
    if (!items.empty()) fingers.push_back(draw(items));
    return draw(fingers);
}
