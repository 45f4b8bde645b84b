#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/data/Binder.h"
#include "engine/data/Resources.h"
#include "engine/scene/Frame.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/Template.h"
#include "tests/support/Allocations.h"

#include <gtest/gtest.h>

#include <fstream>

namespace {

std::string s_loadingLog;  // v: fields, c: created, e: enabled, s: first frame, x: destroyed

class Cottage : public Component {
public:
    void Bind(Binder& binder) override {
        FIELD(f_height);
        binder.Field("colour", m_colour);
        binder.Field("next", m_next);
        binder.Field("roof", go_roof);
        FIELD(l_floors);
    }
    void OnFieldsChanged() override { s_loadingLog += "v"; }
    void OnCreate() override { s_loadingLog += "c"; }
    void OnEnable() override { s_loadingLog += "e"; }
    void OnFirstFrame() override { s_loadingLog += "s"; }
    void OnFrame() override { f_age += Clock::FrameTime(); }
    void OnDestroy() override { s_loadingLog += "x"; }

    float f_height = 10, f_age = 0;
    Colour m_colour;
    Ref<Cottage> m_next;
    Ref<SceneObject> go_roof;
    std::vector<int> l_floors;
};
REGISTER_COMPONENT(Cottage);

class ScenesTest : public testing::Test {
protected:
    void SetUp() override {
        Scenes::Clear();
        Clock::Reset();
        Clock::UseManual(0);
        s_loadingLog.clear();
        m_folder = std::filesystem::temp_directory_path() / fmt::format("scenes-{}", getpid());
        std::filesystem::create_directories(m_folder / "scenes");
        Resources::Roots();  // initialises the default roots, which stay
        Resources::AddRoot(m_folder);
        Scenes::OnLoaded.Add(&m_listener, [](std::string name, LoadMode) { s_loadingLog += " L:" + name + " "; });
        Scenes::OnFailed.Add(&m_listener, [](std::string name) { s_loadingLog += " F:" + name + " "; });
    }
    void TearDown() override {
        Scenes::Clear();
        Resources::FreeUnused();
        std::filesystem::remove_all(m_folder);
    }
    void Write(const char* file, const char* text) { std::ofstream(m_folder / file) << text; }
    static std::string TakeLog() { return std::exchange(s_loadingLog, ""); }

    std::filesystem::path m_folder;
    Tracked m_listener;
};

TEST_F(ScenesTest, LoadInALaterFrameAndAlwaysCallBack) {
    Write("scenes/street.json", R"({"objects": [
        {"name": "A", "components": {"Cottage": {"next": "B"}}},
        {"name": "B", "components": {"Cottage": {"next": "A", "f_height": 20}}}
    ]})");
    Write("scenes/broken.json", R"({"objects": [)");
    Cottage& old = SceneObject::Make("Old").Add<Cottage>();
    SceneObject& kept = SceneObject::Make("Kept");
    SceneObject::Make("Child", &kept).Add<Cottage>();
    Scenes::MakePersistent(kept);
    Frame::Run();
    TakeLog();

    const SceneLoad street = Scenes::Load("street", LoadMode::Added);
    const SceneLoad missing = Scenes::Load("missing", LoadMode::Added);
    const SceneLoad broken = Scenes::Load("broken");
    EXPECT_EQ(TakeLog(), "");
    EXPECT_FALSE(street.IsDone() || missing.IsDone());
    Frame::Run();
    EXPECT_EQ(TakeLog(), "vvccee L:street  F:missing  F:broken ss");
    EXPECT_TRUE(street.IsDone() && missing.HasFailed() && broken.HasFailed());
    EXPECT_EQ(Scenes::FindObject("A")->Get<Cottage>()->m_next->f_height, 20);
    EXPECT_EQ(Scenes::Current().Name(), "");

    const Ref<Cottage> gone = &old;
    Scenes::Load("street");
    Frame::Run();
    EXPECT_EQ(TakeLog(), "xxxvvccee L:street ss");
    EXPECT_FALSE(gone);
    EXPECT_TRUE(Scenes::FindObject("Kept/Child"));
    EXPECT_EQ(Scenes::Current().Name(), "street");
    EXPECT_EQ(Scenes::FindAll<Cottage>().size(), 3u);
    Scenes::Unload("street");
    EXPECT_TRUE(Scenes::IsLoaded("street"));
    Frame::Run();
    EXPECT_FALSE(Scenes::IsLoaded("street"));
}

// The listener moves the loaded objects below an inactive parent. Their first frame waits until they become active.
TEST_F(ScenesTest, LoadedObjectsMayBeMovedAtOnce) {
    Write("scenes/street.json", R"({"objects": [{"components": {"Cottage": {}}}, {"components": {"Cottage": {}}}]})");
    SceneObject& parent = SceneObject::Make("Parent", nullptr, false);
    Scenes::OnLoaded.Add(&m_listener, [&parent](std::string name, LoadMode) {
        for (SceneObject* root : Scenes::Find(name)->Roots()) root->SetParent(&parent);
    });
    Scenes::Load("street", LoadMode::Added);
    Frame::Run();
    EXPECT_EQ(TakeLog(), "vvccee L:street ");
    EXPECT_EQ(parent.ChildCount(), 2);
    parent.SetActive(true);
    Frame::Run();
    EXPECT_EQ(TakeLog(), "eess");
}

TEST_F(ScenesTest, ScenesOverrideValuesOfTemplates) {
    Write("house.json", R"({
        "name": "Cottage", "position": [1, 2],
        "components": {"Cottage": {"f_height": 30, "colour": "#ff0000", "roof": "Roof", "next": "/"}},
        "children": [{"name": "Roof", "components": {"Cottage": [{"next": ".."}, {"f_height": 5}]}}]
    })");
    Write("scenes/street.json", R"({"objects": [
        {"name": "World"},
        {"template": "house", "name": "H1", "tag": "first", "components": {"Cottage": {"f_height": 40}},
         "set": {"Roof.Cottage#2.f_height": 6, "Roof.Cottage.next": "H2", "Roof.active": false}},
        {"template": "house", "name": "H2", "scale": [2, 2, 2], "children": [{"name": "Door"}],
         "inside": {"Roof": [{"name": "Vane", "components": {"Cottage": {"next": "H1/Roof.Cottage#2"}}}]},
         "set": {".Cottage.roof": "World", "Roof/Vane.Cottage.f_height": 7}}
    ]})");
    Scenes::Load("street");
    Frame::Run();
    SceneObject* first = Scenes::FindByTag("first");
    SceneObject* second = Scenes::FindObject("H2");
    ASSERT_TRUE(first && second);
    EXPECT_EQ(first->LocalPosition(), Vec3(1, 2));
    Cottage& house = *first->Get<Cottage>();
    EXPECT_EQ(house.f_height, 40);
    EXPECT_EQ(house.m_colour, Colour::Hex(0xff0000));
    EXPECT_EQ(house.m_next.Get(), &house);
    EXPECT_EQ(house.go_roof.Get(), first->Find("Roof"));
    EXPECT_FALSE(first->Find("Roof")->IsActiveSelf());
    EXPECT_EQ(first->Find("Roof")->GetAll<Cottage>()[1]->f_height, 6);  // "#2" is the second of a class
    EXPECT_EQ(first->Find("Roof")->Get<Cottage>()->m_next.Get(), second->Get<Cottage>());
    EXPECT_EQ(second->Get<Cottage>()->go_roof->Name(), "World");
    EXPECT_EQ(second->Find("Roof")->Get<Cottage>()->m_next.Get(), second->Get<Cottage>());
    EXPECT_EQ(second->ChildCount(), 2);
    const Cottage& vane = *second->Find("Roof/Vane")->Get<Cottage>();
    EXPECT_EQ(vane.m_next.Get(), first->Find("Roof")->GetAll<Cottage>()[1]);
    EXPECT_EQ(vane.f_height, 7);

    TakeLog();
    SceneObject* made = Template::MakeFrom("house", first, false);
    EXPECT_EQ(TakeLog(), "vvv");
    made->SetActive(true);
    EXPECT_EQ(TakeLog(), "ccceee");
    EXPECT_EQ(Template::MakeFrom("scenes/street"), nullptr);
}

TEST_F(ScenesTest, ErrorsAreReportedWithTheirLineAndTheRestIsLoaded) {
    Write("scenes/street.json", R"({
  // a comment
  "objects": [
    {"name": "A",
     "components": {
       "Cottage": {
         "l_floors": [1, 2],
         /* two
            lines */
         "f_height": 25,
         "next": "B",
         "f_heigth": 30
       }}},
    {"name": "B", "components": {"Cottage": {}}}
  ]})");
    const int before = Log::Count(Log::Level::Warning);
    Scenes::Load("street");
    Frame::Run();
    EXPECT_EQ(Log::Count(Log::Level::Warning), before + 1);
    EXPECT_NE(Log::LastText().find("street.json:12: 'objects/0/components/Cottage/f_heigth'"), std::string::npos)
        << Log::LastText();
    Cottage& house = *Scenes::FindObject("A")->Get<Cottage>();
    EXPECT_EQ(house.f_height, 25);
    EXPECT_EQ(house.l_floors, (std::vector<int>{1, 2}));
    EXPECT_TRUE(house.m_next);

    struct Case {
        const char* s_object;
        const char* s_problem;
    };
    for (const Case& c : std::initializer_list<Case>{
             {R"({"colour": 1})", "'objects/0/colour': unknown field"},
             {R"({"components": {"Huose": {}}})", "'objects/0/components/Huose': unknown class"},
             {R"({"components": {"Cottage": {"next": "Nobody"}}})", "'Nobody' not found"},
             {R"({"components": {"Cottage": {"next": "."}}, "name": 3})", "'objects/0/name': not a string"},
             {R"({"components": {"Cottage": {"l_floors": ["x"]}}})", "Cottage/l_floors/0': not an integer"},
             {R"({"set": {"Roof.Cottage.f_height": 1}})", "': no object for"},
             {R"({"inside": {"Roof": []}})", "'objects/0/inside/Roof': object not found"},
             {R"({"template": "nothing"})", "'objects/0/template': template not found"},
         }) {
        Write("scenes/wrong.json", fmt::format("{{\"objects\": [{}, {{\"name\": \"Rest\"}}]}}", c.s_object).c_str());
        Resources::Free("scenes/wrong");
        Scenes::Load("wrong");
        Frame::Run();
        EXPECT_NE(Log::LastText().find(c.s_problem), std::string::npos) << c.s_object << ": " << Log::LastText();
        EXPECT_TRUE(Scenes::FindObject("Rest")) << c.s_object;
    }
}

TEST_F(ScenesTest, ResourcesStayUntilFreedAndNeverLeaveTheAssets) {
    Write("note.txt", "one");
    auto first = Resources::Load<std::string>("note");
    ASSERT_TRUE(first);
    Write("note.txt", "two");
    Resources::FreeUnused();
    EXPECT_EQ(Resources::Load<std::string>("note"), first);
    first.reset();
    Resources::FreeUnused();
    EXPECT_EQ(*Resources::Load<std::string>("note"), "two");
    for (const char* path : {"../note", "/etc/hostname", "a/../../note", "", "nothing"}) {
        const int errors = Log::Count(Log::Level::Error);
        EXPECT_FALSE(Resources::Load<std::string>(path)) << path;
        EXPECT_EQ(Log::Count(Log::Level::Error), errors + 1) << path;
    }
}

TEST_F(ScenesTest, IdleFramesDontAllocate) {
    SceneObject& street = SceneObject::Make("Street");
    for (int i = 0; i < 100; ++i) SceneObject::Make("Cottage", &street).Add<Cottage>();
    SceneObject* house = street.Child(50);
    for (int i = 0; i < 3; ++i) {  // lists reach their capacity in the first rounds
        Frame::Run();
        house->SetActive(i % 2);
    }
    house->SetActive(true);
    s_loadingLog.reserve(1000);
    const long before = Allocations::Count();
    for (int i = 0; i < 10; ++i) {
        Frame::Run();
        house->SetActive(i % 2);
        house->SetLocalPosition({static_cast<float>(i), 0});
        house->Position();
    }
    EXPECT_EQ(Allocations::Count() - before, 0);
}

}  // namespace
