#pragma once

// The templates behind Binder: they find the type of a value and wrap lists, dictionaries and references in interfaces
// without templates.

#include "engine/data/Binder.h"

#include <concepts>
#include <limits>
#include <memory>
#include <optional>
#include <stdexcept>
#include <type_traits>

namespace BinderKinds {

template <class T>
concept Record = requires(T& record, Binder& binder) { record.Bind(binder); };

template <class T>
struct IsRef : std::false_type {};
template <class T>
struct IsRef<Ref<T>> : std::true_type {
    using Type = T;
};

template <class T>
struct IsOptional : std::false_type {};
template <class T>
struct IsOptional<std::optional<T>> : std::true_type {
    static void Make(std::optional<T>& value) { value.emplace(); }
};
template <class T>
struct IsOptional<std::unique_ptr<T>> : std::true_type {
    static void Make(std::unique_ptr<T>& value) { value = std::make_unique<T>(); }
};
template <class T>
struct IsOptional<std::shared_ptr<T>> : std::true_type {
    static void Make(std::shared_ptr<T>& value) { value = std::make_shared<T>(); }
};

template <class T>
concept Map = requires {
    typename T::key_type;
    typename T::mapped_type;
};
template <class T>
concept Sequence = !Map<T> && requires(T& list) {
    typename T::value_type;
    list.size();
    list[0];
};

template <class T>
concept Plain = std::same_as<T, bool> || std::same_as<T, int> || std::same_as<T, int64_t> || std::same_as<T, float> ||
                std::same_as<T, double> || std::same_as<T, std::string> || std::same_as<T, Vec2> ||
                std::same_as<T, Vec3> || std::same_as<T, Vec4> || std::same_as<T, Quat> || std::same_as<T, Colour> ||
                std::same_as<T, Curve> || std::same_as<T, Gradient> || std::same_as<T, std::vector<uint8_t>>;

template <class T>
class RefAccess : public ReferenceAccess {
public:
    explicit RefAccess(Ref<T>& ref) : m_ref(ref) {}
    Tracked* Get() const override { return m_ref.Get(); }
    bool Set(Tracked* object) override {
        T* typed = dynamic_cast<T*>(object);
        if (object && !typed) return false;
        m_ref = Ref<T>(typed);
        return true;
    }
    const std::type_info& Type() const override { return typeid(T); }

private:
    Ref<T>& m_ref;
};

template <class List>
class ListAccess : public SequenceAccess {
public:
    explicit ListAccess(List& list) : m_list(list) {}
    size_t Size() const override { return m_list.size(); }
    void Resize(size_t size) override {
        if constexpr (requires { m_list.resize(size); }) m_list.resize(size);  // arrays have a fixed size
    }
    void BindItem(Binder& binder, size_t index) override {
        if constexpr (std::same_as<typename List::value_type, bool>) {  // vector<bool> has no references to its items
            bool item = m_list[index];
            binder.Item(item);
            m_list[index] = item;
        } else {
            binder.Item(m_list[index]);
        }
    }

private:
    List& m_list;
};

// Throws std::invalid_argument unless the whole text is a valid value.
template <class T>
T FromText(const std::string& text) = delete;
template <>
bool FromText<bool>(const std::string& text);
template <>
int FromText<int>(const std::string& text);
template <>
int64_t FromText<int64_t>(const std::string& text);
template <>
float FromText<float>(const std::string& text);
template <>
double FromText<double>(const std::string& text);
template <>
std::string FromText<std::string>(const std::string& text);
template <>
inline std::string_view FromText<std::string_view>(const std::string& text) {
    return text;
}

// Integer and enumeration keys are written as numbers.
template <class Dictionary>
class MapAccess : public DictionaryAccess {
public:
    using Key = typename Dictionary::key_type;

    explicit MapAccess(Dictionary& map) : m_map(map) {}
    void Clear() override { m_map.clear(); }
    std::vector<std::string> Keys() const override {
        std::vector<std::string> keys;
        for (const auto& [key, value] : m_map) {
            if constexpr (std::convertible_to<Key, std::string>) {
                keys.push_back(key);
            } else {
                keys.push_back(std::to_string(static_cast<int64_t>(key)));
            }
        }
        return keys;
    }
    void BindItem(Binder& binder, const std::string& key) override {
        if constexpr (std::convertible_to<Key, std::string>) {
            binder.Item(m_map[key]);
        } else {
            binder.Item(m_map[static_cast<Key>(FromText<int64_t>(key))]);
        }
    }

private:
    Dictionary& m_map;
};

template <class Holder>
class HolderAccess : public OptionalAccess {
public:
    explicit HolderAccess(Holder& holder) : m_holder(holder) {}
    bool HasValue() const override { return static_cast<bool>(m_holder); }
    void SetHasValue(bool hasValue) override {
        if (!hasValue) {
            m_holder.reset();
        } else if (!m_holder) {
            IsOptional<Holder>::Make(m_holder);
        }
    }
    void BindValue(Binder& binder) override { binder.Item(*m_holder); }

private:
    Holder& m_holder;
};

std::string ToText(bool value);
std::string ToText(int64_t value);
std::string ToText(double value);
std::string ToText(float value);
inline std::string ToText(std::string text) { return text; }

template <class T>
T ParseArgument(const std::string& text) {
    if constexpr (std::is_enum_v<T>) {
        return static_cast<T>(FromText<int>(text));
    } else {
        return FromText<T>(text);
    }
}

template <class T>
std::string FormatResult(const T& result) {
    if constexpr (std::same_as<T, bool> || std::floating_point<T>) {
        return ToText(result);
    } else if constexpr (std::integral<T> || std::is_enum_v<T>) {
        return ToText(static_cast<int64_t>(result));
    } else if constexpr (std::convertible_to<T, std::string>) {
        return result;
    } else {
        return {};  // objects can't be passed as text
    }
}

template <class Result, class... Args, class Call>
MethodCall MakeCall(Call call) {
    return [call](const std::vector<std::string>& texts) -> std::string {
        if (texts.size() != sizeof...(Args)) {
            throw std::invalid_argument(fmt::format("{} arguments expected, not {}", sizeof...(Args), texts.size()));
        }
        return [&]<size_t... INDEX>(std::index_sequence<INDEX...>) -> std::string {
            if constexpr (std::is_void_v<Result>) {
                call(ParseArgument<std::remove_cvref_t<Args>>(texts[INDEX])...);
                return {};
            } else {
                return FormatResult(call(ParseArgument<std::remove_cvref_t<Args>>(texts[INDEX])...));
            }
        }(std::index_sequence_for<Args...>{});
    };
}

}  // namespace BinderKinds

template <class Owner, class Class, class Result, class... Args>
void Binder::Method(const char* name, Owner* owner, Result (Class::*method)(Args...)) {
    if (!WantsMethods()) return;
    auto call = [owner, method](auto&&... args) -> Result { return (owner->*method)(args...); };
    AddMethod(name, BinderKinds::MakeCall<Result, Args...>(call), sizeof...(Args));
}

template <class Owner, class Class, class Result, class... Args>
void Binder::Method(const char* name, const Owner* owner, Result (Class::*method)(Args...) const) {
    if (!WantsMethods()) return;
    auto call = [owner, method](auto&&... args) -> Result { return (owner->*method)(args...); };
    AddMethod(name, BinderKinds::MakeCall<Result, Args...>(call), sizeof...(Args));
}

template <class T>
void Binder::Item(T& value) {
    using namespace BinderKinds;
    if constexpr (Plain<T>) {
        Value(value);
    } else if constexpr (std::is_enum_v<T>) {
        int number = static_cast<int>(value);
        if constexpr (requires { NamesOf(value); }) {
            static constexpr auto names = NamesOf(T{});
            Enumeration(number, names);
        } else {
            Value(number);
        }
        value = static_cast<T>(number);
    } else if constexpr (std::integral<T>) {
        int64_t number = static_cast<int64_t>(value);
        Value(number);
        value = static_cast<T>(number);
    } else if constexpr (IsRef<T>::value) {
        RefAccess<typename IsRef<T>::Type> access(value);
        Reference(access);
    } else if constexpr (IsOptional<T>::value) {
        HolderAccess<T> access(value);
        Optional(access);
    } else if constexpr (Record<T>) {  // checked before lists, because a record may also be a list
        if (!BeginRecord()) return;
        value.Bind(*this);
        EndRecord();
    } else if constexpr (Map<T>) {
        MapAccess<T> access(value);
        Dictionary(access);
    } else {
        static_assert(BinderKinds::Sequence<T>, "no kind of field: give the class a Bind(Binder&)");
        ListAccess<T> access(value);
        List(access);
    }
}
