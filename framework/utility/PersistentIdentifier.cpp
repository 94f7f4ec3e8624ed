#include "framework/utility/PersistentIdentifier.h"

#include <algorithm>

void PersistentIdentifier::Describe(Description<PersistentIdentifier>& type) {
    type.Extends<Component>().SavedLate("serializedGuid", &PersistentIdentifier::serializedGuid);
}

void PersistentIdentifier::OnBeforeSerialize() {
    if (guid != Guid{}) serializedGuid = std::vector(guid.begin(), guid.end());
}

void PersistentIdentifier::OnAfterDeserialize() {
    if (serializedGuid.size() == guid.size()) std::ranges::copy(serializedGuid, guid.begin());
}
