#pragma once

#include "engine/base/Enums.h"
#include "engine/widgets/Label.h"
#include "game/ui/GenericMenuViewComponent.h"

class TargetTextureItem;

enum class StageInfoDescType { Time, Score, Building };
constexpr EnumNames<StageInfoDescType> NamesOf(StageInfoDescType) { return {"Time", "Score", "Building"}; }

// Makes a goal's row or building touchable: it flies into the description and back.
class StageInfoDescBtn : public Component {
public:
    StageInfoDescType type = StageInfoDescType::Building;

    void toDialog(Vec3 place, float scale);
    void toInfo();
    void RepositionInDialog(Vec3 place, float scale);  // in the dialog, when the window changes

    void OnCreate() override;
    void Bind(Binder& binder) override;

private:
    void ChangeDepth(int by);

    Vec3 v3_home;
    bool b_isInDialog = false;
};

// Explains a goal: shows it enlarged with a text below. View: Kesh_Describe.
class StageInfoDescController : public GenericMenuViewComponent {
public:
    static inline Ref<StageInfoDescController> Instance;
    static inline Event<> OnStageInfoDescShow{"StageInfoDescController.OnStageInfoDescShow"};
    static inline Event<> OnStageInfoDescClose{"StageInfoDescController.OnStageInfoDescClose"};

    void clicked(StageInfoDescBtn& btn);
    void clickedClose();

    static std::string BuildingConfig(const TargetTextureItem& item);
    // Chinese breaks the line after its measure word; Korean and Japanese need no spaces.
    static std::string SpecificOperationByLanguage(std::string text, std::string_view language);

    void OnBack() override { clickedClose(); }
    void OnEnter() override { clickedClose(); }
    bool WaitsForChoice() const override { return false; }
    void OnCreate() override;
    void OnLateFrame() override;
    void Bind(Binder& binder) override;

private:
    bool CanOpen() const;
    static float DialogScale(const StageInfoDescBtn& btn);
    static void FadeAnimation();  // fades out everything around the board
    static void OpenAnimation();

    Ref<StageInfoDescBtn> _currentStageInfoBtn;
    Ref<Label> lbl_desc;
    Ref<SceneObject> t_buildingTarget;   // target position of the goal
    Ref<GenericMenuViewBtn> btn_close;   // covers the whole screen
    double d_changed = -UiPress::NEVER;  // when it was last opened or closed
};
