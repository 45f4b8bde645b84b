#pragma once

#include "engine/widgets/Label.h"
#include "game/ui/GenericMenuViewComponent.h"

class TargetTextureItem;

enum class StageInfoDescType { Time, Score, Building };
constexpr std::array<std::string_view, 3> NamesOf(StageInfoDescType) { return {"Time", "Score", "Building"}; }

// On a row or a building of the aims: a touch lets it fly into the description and back.
class StageInfoDescBtn : public Component {
public:
    StageInfoDescType type = StageInfoDescType::Building;

    void toDialog(Vec3 place, float scale);
    void toInfo();

    void OnCreate() override;
    void Bind(Binder& binder) override;

private:
    void Raise(int by);

    Vec3 v3_home;
    bool b_isAway = false;
};

// Tells what one aim asks for: the aim large, a line below it. The view Kesh_Describe.
class StageInfoDescController : public GenericMenuViewComponent {
public:
    static inline Ref<StageInfoDescController> Instance;
    static inline Event<> OnStageInfoDescShow{"StageInfoDescController.OnStageInfoDescShow"};
    static inline Event<> OnStageInfoDescClose{"StageInfoDescController.OnStageInfoDescClose"};

    void clicked(StageInfoDescBtn& btn);
    void clickedClose();

    static std::string BuildingConfig(const TargetTextureItem& item);
    // Chinese breaks the line behind its measure word, Korean and Japanese do without blanks.
    static std::string SpecificOperationByLanguage(std::string text, std::string_view language);

    void OnBack() override { clickedClose(); }
    void OnEnter() override { clickedClose(); }
    bool WaitsForChoice() const override { return false; }
    void OnCreate() override;
    void Bind(Binder& binder) override;

private:
    bool CanOpen() const;
    static void FadeAnimation();  // what lies around the board makes room
    static void OpenAnimation();

    Ref<StageInfoDescBtn> _currentStageInfoBtn;
    Ref<Label> lbl_desc;
    Ref<SceneObject> t_buildingTarget;  // where the aim comes to rest
    Ref<GenericMenuViewBtn> btn_close;  // the whole screen
};
