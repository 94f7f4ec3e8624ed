/*
 * Keeps lists of values on objects and tells listeners about reads, changes and transfers. Reads
 * by index go through GetValue, which moves current and raises ValueRequested; writes check the
 * index, change the list and then raise their events. A transfer reads from a holder of the same
 * value type on another object, so the listeners of both sides can hear of it. The typed holders
 * further down add what suits their values, such as clamping, distances, switching objects or
 * playing sounds.
 */
#include "framework/wiring/DataHolders.h"

#include "engine/Log.h"
#include "engine/math/Random.h"
#include "framework/sound/SoundManager.h"
#include "framework/utility/ComponentExtensions.h"
#include "framework/utility/MathExtensions.h"
#include "framework/utility/Names.h"

template <class T>
template <class Self>
void DataHolderBase<T>::DescribeHolder(Description<Self>& type) {
    // GetValue has two overloads, so the template arguments say which one is meant. ValueExists is
    // virtual: registered through the base, it still reaches the override of a typed holder.
    type.template Extends<Component>()
        .Saved("values", &Self::values)
        .Saved("ValueAdded", &Self::ValueAdded)
        .Saved("ValueRemoved", &Self::ValueRemoved)
        .Saved("ValueChanged", &Self::ValueChanged)
        .Saved("CountChanged", &Self::CountChanged)
        .Saved("ValueRequested", &Self::ValueRequested)
        .Saved("ValueTransferred", &Self::ValueTransferred)
        .Saved("current", &DataHolderBase::current)
        .template Designers<T, DataHolderBase>("GetValue", &DataHolderBase::GetValue)
        .template Designers<T, DataHolderBase, int>("GetValue", &DataHolderBase::GetValue)
        .Designers("GetRandomValue", &DataHolderBase::GetRandomValue)
        .template Designers<bool, DataHolderBase, T>("ValueExists", &DataHolderBase::ValueExists)
        .Designers("SetValue", &DataHolderBase::SetValue)
        .Designers("AddValue", &DataHolderBase::AddValue)
        .Designers("RemoveValue", &DataHolderBase::RemoveValue)
        .Designers("TransferValue", &DataHolderBase::TransferValue)
        .Designers("TransferRandomValue", &DataHolderBase::TransferRandomValue);
}

template <class T>
void DataHolderBase<T>::OnAfterDeserialize() {
    // The parameter types follow from T and are set again after loading, so that these listeners
    // expect the one value that InvokeAll passes them.
    for (auto* listeners : {&ValueRequested, &ValueTransferred})
        for (FrameworkEventListener& listener : *listeners) listener.eventTypes = TypesOf<T>;
}

template <class T>
T DataHolderBase<T>::GetValue() {
    // The empty test also keeps the modulo from dividing by zero. With three values, current 1
    // leads to 2 and current 2 back to 0. The modulo also brings current back into the list after
    // values were removed.
    return values.empty() ? T() : GetValue((current + 1) % Count());
}

template <class T>
T DataHolderBase<T>::GetValue(int index) {
    // A miss leaves current as it was and tells no listener.
    if (!Has(index)) return T();
    current = index;
    // Copied before the listeners run, so the caller gets this value even if one of them changes
    // the list.
    const T value = static_cast<T>(values[index]);
    const Value passed(value);
    InvokeAll(ValueRequested, {&passed, 1});
    return value;
}

template <class T>
T DataHolderBase<T>::GetRandomValue() {
    // In an empty list no index passes Has, so whatever is drawn, the answer is T().
    return GetValue(Random::Another(current, Count()));
}

template <class T>
bool DataHolderBase<T>::ValueExists(T value) const {
    return std::ranges::count(values, value) > 0;
}

template <class T>
bool DataHolderBase<T>::CanWrite(int index) const {
    // Writing outside the list leaves a warning, while reading and removing there pass silently.
    if (Has(index)) return true;
    Log::Warning(Object::Describe() + " has no value " + std::to_string(index), this);
    return false;
}

template <class T>
void DataHolderBase<T>::SetValue(T value, int index, bool add) {
    // With three values and add set, index 3 appends. Index 5 goes to AddValue as well, which
    // refuses it with a warning, so no gaps arise.
    if (add && index >= Count()) return AddValue(value, index);
    if (!CanWrite(index)) return;
    values[index] = value;
    ValueChanged();
}

template <class T>
void DataHolderBase<T>::AddValue(T value, int index) {
    if (index == -1) index = Count();
    // Count() itself is a valid place here, though CanWrite would refuse it: it is the end. An
    // index inside the list inserts before that value and moves the later ones up.
    if (index != Count() && !CanWrite(index)) return;
    values.insert(values.begin() + index, value);
    // Raised after the insertion, so listeners already see the new value and the new count.
    ValueAdded();
    CountChanged();
}

template <class T>
void DataHolderBase<T>::RemoveValue(int index) {
    // -1 does not stand for the end here; it is outside the list and nothing is removed.
    if (!Has(index)) return;
    values.erase(values.begin() + index);
    ValueRemoved();
    CountChanged();
}

// The cast decides by value type: Holder is the DataHolderBase of one T, so any class derived from
// it will do. The first one on the object is taken.
template <class Holder>
static Holder* FindAlike(Transform* target) {
    if (target)
        for (Component* component : target->GetGameObject().GetComponents())
            if (auto* holder = dynamic_cast<Holder*>(component)) return holder;
    return nullptr;
}

template <class T>
void DataHolderBase<T>::TransferValue(Transform* target, int index, bool saveValue, int saveToIndex) {
    // Reading moves the other holder's current and raises its ValueRequested. An index outside its
    // list still hands over T().
    if (auto* other = FindAlike<DataHolderBase>(target))
        Transfer(other->GetValue(index), saveValue, saveToIndex);
}

template <class T>
void DataHolderBase<T>::TransferRandomValue(Transform* target, bool saveValue, int saveToIndex) {
    if (auto* other = FindAlike<DataHolderBase>(target))
        Transfer(other->GetRandomValue(), saveValue, saveToIndex);
}

template <class T>
void DataHolderBase<T>::Transfer(T value, bool saveValue, int saveToIndex) {
    const Value passed(value);
    // Listeners hear of the value whether or not it is saved, and before it is in this list.
    InvokeAll(ValueTransferred, {&passed, 1});
    if (saveValue) AddValue(value, saveToIndex);
}

// The bodies of the template are in this file, so other files can link only against the value
// types named here. A holder for a new type needs its own line.
template class DataHolderBase<bool>;
template class DataHolderBase<int>;
template class DataHolderBase<float>;
template class DataHolderBase<Color>;
template class DataHolderBase<Vector2>;
template class DataHolderBase<Text>;
template class DataHolderBase<Ref<KeyTag>>;
template class DataHolderBase<Ref<Transform>>;
template class DataHolderBase<Ref<AudioClip>>;

// Flags

void DataHolderBool::Describe(Description<DataHolderBool>& type) {
    DescribeHolder(type);
    type.Designers("CheckAnyTrue", &DataHolderBool::CheckAnyTrue)
        .Designers("CheckAllTrue", &DataHolderBool::CheckAllTrue)
        .Designers("CheckAtLeastTrue", &DataHolderBool::CheckAtLeastTrue)
        .Designers("SetOneRandomTrue", &DataHolderBool::SetOneRandomTrue);
}

bool DataHolderBool::CheckAnyTrue() const { return std::ranges::count(values, true) > 0; }
// An empty list counts as all true, while CheckAnyTrue says false to it.
bool DataHolderBool::CheckAllTrue() const { return std::ranges::count(values, false) == 0; }
bool DataHolderBool::CheckAtLeastTrue(int howMany) const {
    return std::ranges::count(values, true) <= howMany;
}

void DataHolderBool::SetOneRandomTrue() {
    // There is nothing to draw from in an empty list, and no event is raised.
    if (values.empty()) return;
    std::ranges::fill(values, false);
    values[Random::Range(0, Count())] = true;
    // Raised once for the whole list, even if the same flag as before was drawn.
    ValueChanged();
}

// Numbers

void DataHolderInt::Describe(Description<DataHolderInt>& type) {
    type.Saved("direction", &DataHolderInt::direction);
    DescribeHolder(type);
    type.Designers("IncrementValue", &DataHolderInt::IncrementValue)
        .Designers("IncrementAndClampValue", &DataHolderInt::IncrementAndClampValue);
}

void DataHolderInt::IncrementValue(int index, int increment) {
    // An increment of 0 raises no event, as nothing changes.
    if (!Has(index) || increment == 0) return;
    values[index] += increment;
    ValueChanged();
}

void DataHolderInt::IncrementAndClampValue(int index, int increment, int clampMin, int clampMax,
                                           ClampType clampType) {
    if (!Has(index) || increment == 0) return;
    // The two bounds may be given in either order.
    const auto [min, max] = std::minmax({clampMin, clampMax});
    // With equal bounds the value starts from that bound, is incremented for the listeners, and is
    // clamped back to it below.
    if (min == max) values[index] = max;
    IncrementValue(index, increment);  // listeners see it before it is brought back
    // A listener may have shortened the list, so the index is tested again, and the reference is
    // taken only afterwards.
    if (!Has(index)) return;

    int& value = values[index];
    const int range = max - min;
    // PingPong stops at the bound and notes the way back: within 0 to 3, a 4 becomes 3 and
    // direction turns to -1. The increment itself is applied as given.
    if (clampType == ClampType::PingPong && (value < min || value > max)) direction = value > max ? -1 : 1;
    // A range of 0 must not get here, as it would be the divisor.
    if (clampType == ClampType::Loop && range > 0) {
        // Both bounds count as the same place, so the loop has range steps. Within 0 to 3, a 4
        // becomes 1, a 6 becomes 3 and a 7 becomes 1 again.
        if (value > max) value = max - (range - 1) + (value - max - 1) % range;
        // The same downwards: within 0 to 3, -1 becomes 2, -3 becomes 0 and -4 becomes 2 again.
        if (value < min) value = min + (range - 1) - (min - value - 1) % range;
    } else {
        value = std::clamp(value, min, max);
    }
}

void DataHolderFloat::Describe(Description<DataHolderFloat>& type) { DescribeHolder(type); }

void DataHolderColor::Describe(Description<DataHolderColor>& type) { DescribeHolder(type); }
bool DataHolderColor::ValueExists(Color value) const {
    return std::ranges::any_of(values, [&](Color own) { return ColorExtensions::Compare(own, value); });
}

void DataHolderVector2::Describe(Description<DataHolderVector2>& type) {
    DescribeHolder(type);
    type.Designers("IsInRange", &DataHolderVector2::IsInRange)
        .Designers("GetFurthest", &DataHolderVector2::GetFurthest)
        .Designers("GetClosest", &DataHolderVector2::GetClosest);
}

float DataHolderVector2::GetDistance(Vector2 value, Transform* from) const {
    // Measured in the plane, without z. Without another transform the holder's own position
    // counts.
    return (Vector2((from ? *from : GetTransform()).GetPosition()) - value).Length();
}

bool DataHolderVector2::IsInRange(int index, float range, Transform* from) const {
    return Has(index) && GetDistance(values[index], from) <= range;
}

Vector2 DataHolderVector2::GetFurthest(Transform* from) const {
    const auto distance = [&](Vector2 value) { return GetDistance(value, from); };
    const auto found = std::ranges::max_element(values, {}, distance);
    // The end must be tested before it is read. A largest distance of 0 means that all values lie
    // on the spot, and then Vector2() is returned as for an empty list.
    return found == values.end() || distance(*found) == 0 ? Vector2() : *found;
}

Vector2 DataHolderVector2::GetClosest(Transform* from) const {
    const auto found =
        std::ranges::min_element(values, {}, [&](Vector2 value) { return GetDistance(value, from); });
    return found == values.end() ? Vector2() : *found;
}

// Texts and tags

void DataHolderString::Describe(Description<DataHolderString>& type) {
    DescribeHolder(type);
    type.Designers<bool, DataHolderString, const Text&, bool>("ValueExists", &DataHolderString::ValueExists);
}
bool DataHolderString::ValueExists(const Text& value, bool) const {
    // The given text is looked for inside the entries, not the other way round, whatever the flag
    // says.
    return std::ranges::any_of(values, [&](const Text& own) { return ContainsIgnoringCase(own, value); });
}

void DataHolderKeyTag::Describe(Description<DataHolderKeyTag>& type) { DescribeHolder(type); }
bool DataHolderKeyTag::ValueExists(Ref<KeyTag> value) const {
    // Compares the tags and not the references, so two separate tags that are equal match. An
    // empty reference matches nothing, not even another empty one.
    return std::ranges::any_of(values, [&](const KeyTag* own) { return own && value && *own == *value; });
}

// Objects

void DataHolderTransform::Describe(Description<DataHolderTransform>& type) {
    using Self = DataHolderTransform;
    DescribeHolder(type);
    type.Designers("SetActive", &Self::SetActive)
        .Designers("SetActiveExclusive", &Self::SetActiveExclusive)
        .Designers("SetActiveRandom", &Self::SetActiveRandom)
        .Designers("SetActiveRandomExclusive", &Self::SetActiveRandomExclusive)
        .Designers("SetPosition", &Self::SetPosition)
        .Designers("SetRotation", &Self::SetRotation)
        .Designers("SetUniformScale", &Self::SetUniformScale)
        .Designers("SetFreeScale", &Self::SetFreeScale);
}

// No entry has the index -1, so none is ruled out as the previous one. Drawing this way neither
// moves current nor raises ValueRequested.
int DataHolderTransform::Draw() const { return Random::Another(-1, Count()); }

void DataHolderTransform::SetActive(int index, bool active) {
    if (Transform* entry = Find(index)) entry->GetGameObject().SetActive(active);
}

void DataHolderTransform::SetActiveExclusive(int index, bool active) {
    // With three entries, index 1 and active true, they become off, on, off. An index outside the
    // list gives all of them the opposite of active.
    for (int i = 0; i < Count(); ++i) SetActive(i, i == index ? active : !active);
}

void DataHolderTransform::SetActiveRandom(bool active) { SetActive(Draw(), active); }
void DataHolderTransform::SetActiveRandomExclusive(bool active) { SetActiveExclusive(Draw(), active); }

void DataHolderTransform::SetPosition(int index, Vector2 position, bool local) {
    if (Transform* entry = Find(index))
        local ? entry->SetLocalPosition(position) : entry->SetPosition(position);
}

void DataHolderTransform::SetRotation(int index, float rotation, bool local) {
    // The :: is needed, since the member of the same name hides the free function.
    if (Transform* entry = Find(index)) (local ? SetLocalRotation : ::SetRotation)(*entry, rotation);
}

void DataHolderTransform::SetUniformScale(int index, float scale) {
    if (Transform* entry = Find(index)) entry->SetLocalScale({scale, scale, scale});
}

void DataHolderTransform::SetFreeScale(int index, Vector2 scale, bool) {
    if (Transform* entry = Find(index)) entry->SetLocalScale({scale.x, scale.y, 1});
}

// Sounds

void DataHolderAudio::Describe(Description<DataHolderAudio>& type) {
    DescribeHolder(type);
    type.Designers("Play", &DataHolderAudio::Play)
        .Designers("PlayAudio", &DataHolderAudio::PlayAudio)
        .Designers("PlayNext", &DataHolderAudio::PlayNext)
        .Designers("PlayRandom", &DataHolderAudio::PlayRandom);
}

void DataHolderAudio::PlayAudio(AudioClip* clip, float volume, bool is3D, bool) {
    SoundManager::PlaySound(clip, {.volume = volume, .is3D = is3D, .target = &GetTransform()});
}

void DataHolderAudio::Play(int index, float, bool, bool) {
    // Reads the list directly, so unlike PlayNext and PlayRandom it leaves current alone and
    // raises no ValueRequested.
    if (Has(index)) PlayAudio(values[index], 1, true, false);
}
void DataHolderAudio::PlayNext(float, bool, bool) { PlayAudio(GetValue(), 1, true, false); }
void DataHolderAudio::PlayRandom(float, bool, bool) { PlayAudio(GetRandomValue(), 1, true, false); }
