#include "engine/data/BinderCopy.h"

void FieldTape::Rewind(Redirect redirect) {
    b_isPlayback = true;
    i_next = 0;
    m_redirect = std::move(redirect);
}

void FieldTape::Clear() {
    l_values.clear();
    Rewind();
    b_isPlayback = false;
}

void FieldTape::Reference(ReferenceAccess& access) {
    Tracked* object = access.Get();
    Pass(object);
    if (b_isPlayback) access.Set(m_redirect && object ? m_redirect(object) : object);
}

void FieldTape::List(SequenceAccess& access) {
    auto size = static_cast<int64_t>(access.Size());
    Pass(size);
    if (b_isPlayback) access.Resize(static_cast<size_t>(size));
    for (size_t i = 0; i < access.Size(); ++i) access.BindItem(*this, i);
}

void FieldTape::Dictionary(DictionaryAccess& access) {
    std::vector<std::string> keys = access.Keys();
    Pass(keys);
    if (b_isPlayback) access.Clear();
    for (const std::string& key : keys) access.BindItem(*this, key);
}

void FieldTape::Optional(OptionalAccess& access) {
    bool hasValue = access.HasValue();
    Pass(hasValue);
    if (b_isPlayback) access.SetHasValue(hasValue);
    if (hasValue) access.BindValue(*this);
}
