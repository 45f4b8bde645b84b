#include "game/screens/LeaderboardComponent.h"

#include "engine/base/Clock.h"
#include "engine/data/Binder.h"
#include "engine/data/Format.h"
#include "engine/data/Texts.h"
#include "engine/widgets/Grid.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/ScrollView.h"
#include "game/board/TileView.h"
#include "game/model/player/PlayerData.h"
#include "game/model/services/SocialController.h"
#include "game/model/themes/ThemeController.h"
#include "game/screens/root/PopupManager.h"
#include "game/screens/root/UIController.h"
#include "game/screens/themes/CountryLandscape.h"
#include "game/session/GameController.h"
#include "game/ui/WidgetUtils.h"

REGISTER_COMPONENT(LeaderboardRow);
REGISTER_COMPONENT(LeaderboardPodium);
REGISTER_COMPONENT(LeaderboardComponent);

// --- rows and podium

void LeaderboardRow::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(lbl_rank);
    FIELD(lbl_name);
    FIELD(lbl_score);
    FIELD(go_own);
}

void LeaderboardRow::Show(const ScoreTable::Row& row) {
    lbl_rank->SetText(Format::Number(row.i_rank, "N0"));
    lbl_name->SetText(row.s_name);
    lbl_score->SetText(Format::Number(row.i_score, "N0"));
    go_own->SetActive(row.b_isOwn);
    MakeRoomForRank();
}

// A rank of many digits takes its room from the name.
void LeaderboardRow::MakeRoomForRank() {
    constexpr float MIN_RANK_WIDTH = 76, MARGIN_FACTOR = 1.15f;  // small windows enlarge the text
    const float wanted = std::max(MIN_RANK_WIDTH, lbl_rank->TextSize().x / lbl_rank->Layout().Scale() * MARGIN_FACTOR);
    const int growth = Maths::RoundToInt(wanted) - lbl_rank->Width();
    for (const auto& [label, wider] : {std::pair(lbl_rank, growth), std::pair(lbl_name, -growth)}) {
        label->SetWidth(label->Width() + wider);
        label->Object().SetLocalPosition(label->Object().LocalPosition() + Vec3{static_cast<float>(growth) / 2, 0});
    }
}

void LeaderboardPodium::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(tile);
    FIELD(go_house);
    FIELD(go_name);
    FIELD(lbl_name);
    FIELD(lbl_score);
    FIELD(i_level);
    FIELD(f_scale);
}

void LeaderboardPodium::Show(const ScoreTable::Row* row) {
    tile->ShowPicture(ThemeController::s_theme, i_level, 1);
    tile->Object().SetLocalScale(f_scale);
    go_house->SetActive(row != nullptr);
    go_name->SetActive(row != nullptr);
    if (!row) return;
    lbl_name->SetText(row->s_name);
    lbl_score->SetText(Format::Number(row->i_score, "N0"));
}

// --- requests of SocialController

void LeaderboardComponent::Bind(Binder& binder) {
    GenericMenuViewComponent::Bind(binder);
    FIELD(btn_close);
    FIELD(btn_again);
    FIELD(l_plots);
    FIELD(template_row);
    FIELD(own);
    FIELD(grid);
    FIELD(list);
    FIELD(foot);
    FIELD(go_loading);
    FIELD(go_silent);
    FIELD(go_alone);
    FIELD(go_few);
    FIELD(landscape);
}

void LeaderboardComponent::OnCreate() {
    GenericMenuViewComponent::OnCreate();
    template_row->Object().SetActive(false);
    btn_close->SetCallback([this] { OnBack(); });
    btn_again->SetCallback([this] { Load(); });
}

void LeaderboardComponent::addListeners() {
    GenericMenuViewComponent::addListeners();
    const auto report = [] {
        if (SocialController::Instance) SocialController::Instance->_ReportScore();
    };
    GameController::OnGameOver.Add(this, report);
    GameController::OnQuit.Add(this, report);
    SocialController::OnShowLeaderboard.Add(this, &LeaderboardComponent::Open);
    SocialController::OnAskToJoin.Add(this, &LeaderboardComponent::AskToJoin);
}

void LeaderboardComponent::Open() { UIController::Instance->AddViewOnTop(UIView::Leaderboard); }

void LeaderboardComponent::AskToJoin(const std::string& host, const std::function<void(bool)>& answer) {
    std::string name;
    for (const char letter : PlayerData::Instance().s_name) {
        name += letter;
        if (letter == '[') name += "\u2060";  // a word joiner, so that the text isn't parsed as markup
    }
    const auto close = [answer](bool isWanted) {
        return [answer, isWanted] {
            UIController::Instance->RemoveViewOnTop();
            answer(isWanted);
        };
    };
    PopupManager::Instance->NewPopup(Format::Text(Texts::Get("scores_join_ask"), name, host), Texts::Get("scores_join"),
                                     Texts::Get("scores_not_now"), close(true), close(false));
}

// --- score table

void LeaderboardComponent::OnBeginShow() {
    GenericMenuViewComponent::OnBeginShow();
    landscape->Show(ThemeController::s_theme);
    Load();
}

// Rows are created after the opening animation, because their list is measured then.
void LeaderboardComponent::OnFinishShow() {
    GenericMenuViewComponent::OnFinishShow();
    if (m_pendingTable) Fill(ScoreTable(*m_pendingTable));
}

void LeaderboardComponent::Clear(const SceneObject* shown) {
    for (const Ref<SceneObject>& state : {go_loading, go_silent, go_alone, go_few})
        state->SetActive(state.Get() == shown);
    for (const Ref<LeaderboardPodium>& plot : l_plots) plot->Show(nullptr);
    for (const Ref<LeaderboardRow>& row : l_rows) row->Object().SetActive(false);
    i_ownIndex = -1;
    ShowOwnRowInFooter();
    m_keys.Clear();
    if (shown == go_silent.Get()) m_keys.Add(btn_again, KeyboardMatrix::Vertical());
    m_keys.Add(btn_close, KeyboardMatrix::Vertical());
}

// Without a connection, a request fails at once. The wheel turns for a moment all the same, otherwise "Try again" would
// seem to do nothing.
void LeaderboardComponent::Load() {
    constexpr double MIN_LOADING_SECONDS = 0.6;
    m_pendingTable.reset();
    Clear(go_loading.Get());
    const double began = Clock::UnscaledGameTime();
    const auto isAwaited = [self = Ref(this), load = ++i_requestNumber] {
        return self && self->i_requestNumber == load;
    };
    SocialController::Instance->LoadTable(
        [=, this](const ScoreTable& table) {
            if (!isAwaited()) return;
            m_pendingTable = table;
            if (hasFinishedShowing()) Fill(table);
        },
        [=, this] {
            const double left = began + MIN_LOADING_SECONDS - Clock::UnscaledGameTime();
            CallLater("ShowSilent", std::max(left, 0.0), [=, this] {
                if (isAwaited()) Clear(go_silent.Get());
            });
        });
}

void LeaderboardComponent::Fill(const ScoreTable& table) {
    constexpr int FEW_PLAYERS = 3;
    m_pendingTable.reset();
    Clear(table.i_players <= 1 ? go_alone.Get() : table.i_players <= FEW_PLAYERS ? go_few.Get() : nullptr);
    const std::vector<ScoreTable::Row>& rows = table.l_rows;
    for (size_t i = 0; i < l_plots.size() && i < rows.size(); ++i) l_plots[i]->Show(&rows[i]);

    while (l_rows.size() < rows.size())
        l_rows.emplace_back(&Tarvik::Utils::InstantiateTo(grid->Object(), *template_row, false));
    for (size_t i = 0; i < rows.size(); ++i) {
        l_rows[i]->Object().SetActive(true);
        l_rows[i]->Show(rows[i]);
    }
    if (table.own) {
        ScoreTable::Row row = *table.own;
        row.b_isOwn = true;
        own->Show(row);
        const auto place = std::ranges::find(rows, true, &ScoreTable::Row::b_isOwn);
        i_ownIndex = static_cast<int>(place - rows.begin());
    }
    grid->Reposition();
    list->ResetPosition();
    ShowOwnRowInFooter();
    anim->Play("rows");
}

void LeaderboardComponent::OnFrame() {
    GenericMenuViewComponent::OnFrame();
    if (isShowing()) ShowOwnRowInFooter();
}

void LeaderboardComponent::ShowOwnRowInFooter() {
    constexpr int FOOTER_HEIGHT = 84;
    const bool isOutside = i_ownIndex >= 0 && !IsOwnRowInSight();
    own->Object().SetActive(isOutside);
    const int height = isOutside ? FOOTER_HEIGHT : 0;
    if (foot->Height() == height) return;
    foot->SetHeight(height);
    foot->UpdateAnchors();  // its height grows upwards
}

// The visible area is computed without the footer, which would otherwise hide the very row that it repeats. A row that
// is partly cut off at the top counts as visible.
bool LeaderboardComponent::IsOwnRowInSight() const {
    if (i_ownIndex >= static_cast<int>(l_rows.size()) || !l_rows[i_ownIndex]->Object().IsActiveSelf()) return false;
    const Rect area = list->GetPanel()->Area();
    const float middle = list->Object().PointToLocal(l_rows[i_ownIndex]->Object().Position()).y;
    const float half = grid->f_cellHeight / 2;
    return middle - half < area.Top() && middle - half >= area.y - static_cast<float>(foot->Height()) - 1;
}
