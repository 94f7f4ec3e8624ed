#include "framework/utility/OncePerDay.h"

#include "engine/device/Machine.h"
#include "engine/device/StoredSettings.h"

std::optional<std::chrono::local_days> OncePerDay::GetLast() const {
    return last ? last : ParseDate(StoredSettings::Get(key, std::string()));
}

bool OncePerDay::IsDue() const {
    const auto before = GetLast();
    return !before || *before < Machine::GetDate();
}

void OncePerDay::Happened() { last = Machine::GetDate(); }

void OncePerDay::Keep() const {
    if (last) StoredSettings::Set(key, ToText(*last));
}

void OncePerDay::Forget() {
    last.reset();
    StoredSettings::Delete(key);
}
