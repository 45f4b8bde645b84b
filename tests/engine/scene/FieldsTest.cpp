#include "engine/data/Binder.h"
#include "engine/scene/Fields.h"
#include "engine/scene/Scenes.h"

#include <gtest/gtest.h>
#include <nlohmann/json.hpp>

namespace {

class Shelf : public Component {
public:
    struct Item {
        std::string s_name = "item";
        int i_price = 1;
        void Bind(Binder& binder) {
            binder.Field("name", s_name);
            binder.Field("price", i_price);
        }
    };
    void Bind(Binder& binder) override {
        binder.Field("items", l_items);
        binder.Field("next", m_next);
        binder.Method("Sum", this, &Shelf::Sum);
    }
    void OnFieldsChanged() override { ++i_changes; }
    int Sum(int first, const std::string& name) const {
        int sum = first;
        for (const Item& item : l_items) sum += item.s_name == name ? item.i_price : 0;
        return sum;
    }
    std::vector<Item> l_items{{"tea", 3}, {"tea", 4}};
    Ref<Shelf> m_next;
    int i_changes = 0;
};
REGISTER_COMPONENT(Shelf);

TEST(Fields, ReadWriteAndCallByAddress) {
    Scenes::Clear();
    SceneObject& shop = SceneObject::Make("Shop", nullptr, false);
    Shelf& first = SceneObject::Make("No. 1", &shop).Add<Shelf>();
    Shelf& second = first.Object().Add<Shelf>();
    SceneObject::Make("5", &shop).Add<Shelf>();

    EXPECT_EQ(Fields::Get("Shop/No. 1.Shelf.items.1").dump(), R"({"name":"tea","price":4})");
    Fields::Set("Shop/No. 1.Shelf#2.items.0.price", "30");
    EXPECT_EQ(second.l_items[0].i_price, 30);
    EXPECT_EQ(second.i_changes, 1);
    Fields::Set("Shop/No. 1.Shelf.items.0.name", "12");  // stays a string
    EXPECT_EQ(first.l_items[0].s_name, "12");
    Fields::Set("Shop/No. 1.Shelf.next", "Shop/5");
    EXPECT_EQ(&first.m_next->Object(), shop.Child(1));
    Fields::Set("Shop/No. 1.Shelf.items.0.price", "2");  // doesn't affect the reference set above
    EXPECT_EQ(Fields::Get("Shop/No. 1.Shelf.next"), "Shop/5");
    EXPECT_EQ(Fields::Call("Shop/No. 1.Shelf#2.Sum", {"100", "tea"}), "134");

    Fields::Set("Shop.position", "[1,2]");
    Fields::Set("Shop.active", "true");
    EXPECT_EQ(shop.LocalPosition(), Vec3(1, 2));
    EXPECT_TRUE(shop.IsActiveInHierarchy());
    EXPECT_EQ(Fields::Tree("Shop/5").dump(), R"({"name":"5","active":true,"components":["Shelf"]})");

    for (const char* address : {"Shop/9.Shelf.next", "Shop.Shelf.next", "Shop/5.Shelf.none", "Shop/5.Shelf.items.2"}) {
        EXPECT_THROW(Fields::Get(address), std::invalid_argument) << address;
    }
    EXPECT_THROW(Fields::Set("Shop/5.Shelf.next", "Shop"), std::invalid_argument);
    EXPECT_THROW(Fields::Set("Shop/5.Shelf.items", "3"), std::invalid_argument);
    EXPECT_THROW(Fields::Call("Shop/5.Shelf.Sum", {"1"}), std::invalid_argument);
    EXPECT_THROW(Fields::Call("Shop/5.Shelf.Sum", {"1x", "tea"}), std::invalid_argument);
    Scenes::Clear();
}

}  // namespace
