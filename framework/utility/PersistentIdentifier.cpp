/*
 * Carries a key between its fixed array and the list that saves hold. A list of any other length
 * than 16 leaves the key untouched.
 */
#include "framework/utility/PersistentIdentifier.h"

#include <algorithm>

void Keyed::OnBeforeSerialize() {
    if (guid != Guid{}) serializedGuid = std::vector(guid.begin(), guid.end());
}

void Keyed::OnAfterDeserialize() {
    if (serializedGuid.size() == guid.size()) std::ranges::copy(serializedGuid, guid.begin());
}

void PersistentIdentifier::Describe(Description<PersistentIdentifier>& type) {
    type.Extends<Component>().SavedLate("serializedGuid", &PersistentIdentifier::serializedGuid);
}
