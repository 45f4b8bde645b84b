#include "engine/data/Binder.h"
#include "engine/scene/Frame.h"
#include "engine/scene/Scenes.h"

#include <gtest/gtest.h>

namespace {

class Link : public Component {
public:
    void Bind(Binder& binder) override {
        binder.Field("others", l_others);
        binder.Field("object", go_object);
        binder.Field("prices", d_prices);
        binder.Field("curve", m_curve);
    }
    std::vector<Ref<Link>> l_others;
    Ref<SceneObject> go_object;
    std::map<std::string, std::optional<int>> d_prices;
    Curve m_curve;
    int i_notBound = 0;
};
REGISTER_COMPONENT(Link);

TEST(Copy, InnerReferencesPointIntoTheCopyOuterOnesAreShared) {
    Scenes::Clear();
    Link& outside = SceneObject::Make("Outside").Add<Link>();
    SceneObject& original = SceneObject::Make("Tile", nullptr, false);
    original.SetLocalPosition({3, 4});
    Link& a = original.Add<Link>();
    Link& b = SceneObject::Make("B", &original).Add<Link>();
    a.l_others = {&b, &outside, nullptr};
    a.d_prices = {{"gold", 3}, {"gems", std::nullopt}};
    a.m_curve = Curve::Constant(7);
    a.i_notBound = 5;
    b.go_object = &original;

    SceneObject& first = original.Copy(nullptr, true, true);
    SceneObject& second = original.Copy(&first, false);
    EXPECT_EQ(first.Name(), "Tile(Clone)");
    EXPECT_TRUE(first.IsActiveInHierarchy());
    EXPECT_FALSE(second.IsActiveSelf());
    EXPECT_EQ(first.LocalPosition(), Vec3(3, 4));
    EXPECT_EQ(second.LocalPosition(), Vec3());
    for (SceneObject* copy : {&first, &second}) {
        Link& link = *copy->Get<Link>();
        ASSERT_EQ(link.l_others.size(), 3u);
        EXPECT_EQ(link.l_others[0].Get(), copy->Find("B")->Get<Link>());
        EXPECT_EQ(link.l_others[1].Get(), &outside);
        EXPECT_FALSE(link.l_others[2]);
        EXPECT_EQ(copy->Find("B")->Get<Link>()->go_object.Get(), copy);
        EXPECT_EQ(link.d_prices, a.d_prices);
        EXPECT_EQ(link.m_curve, a.m_curve);
        EXPECT_EQ(link.i_notBound, 0);
    }
    Scenes::Clear();
}

}  // namespace
