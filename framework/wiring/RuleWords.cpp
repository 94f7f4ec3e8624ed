/*
 * Ties the words of designers' rules to questions about components. RegisterRuleWords gives each
 * word a component type, a place to search and, unless presence alone is asked, a function that
 * reads one thing off the component found. That function returns an Answer, whose kind decides how
 * it is compared. It returns an empty one when there is nothing to read, and the rule is then
 * false.
 */
#include "engine/drawing/SpriteRenderer.h"
#include "engine/physics/Rigidbody2D.h"
#include "framework/core/Socket.h"
#include "framework/effects/ParticleSystemEntity.h"
#include "framework/wiring/DataHolders.h"
#include "framework/wiring/RawConditions.h"

namespace {

using Answer = RawConditions::Answer;
using Rule = RawConditions::Rule;

Answer ColorOf(SpriteRenderer& renderer, const Rule&) { return renderer.color; }
Answer PictureOf(SpriteRenderer& renderer, const Rule&) {
    return renderer.sprite ? Answer(renderer.sprite->GetName()) : Answer();
}
// Asked of the Transform, so that either of two components can answer. A ParticleSystemEntity
// comes first, and a plain ParticleSystem counts only without one.
Answer StartColorOf(Transform& place, const Rule&) {
    auto* entity = place.GetComponent<ParticleSystemEntity>();
    const auto* particles = entity ? &entity->GetParticleSystem() : place.GetComponent<ParticleSystem>();
    return particles ? Answer(particles->startColor.from) : Answer();
}
Answer WeightOf(Rigidbody2D& body, const Rule&) { return body.GetMass(); }
// Sideways only and without direction: a velocity of (-3, 4) gives 3.
Answer SpeedOf(Rigidbody2D& body, const Rule&) { return std::abs(body.GetVelocity().x); }

// Empty slots are skipped. One matching name is enough, so a socket without tags matches nothing.
Answer TagsOf(Socket& socket, const Rule&) {
    std::vector<std::string> names;
    for (const SocketTag* tag : socket.tags)
        if (tag) names.push_back(tag->GetName());
    return names;
}
Answer CountOf(Socket& socket, const Rule&) { return socket.Count(); }

// To ask is to read: the holder goes on to that value, and tells its listeners.
template <class Holder>
Answer ValueOf(Holder& holder, const Rule& rule) {
    // Without a number as extra word the index is 0, the first value.
    return holder.GetValue(static_cast<int>(rule.GetIndex()));
}
// An Answer can't hold a KeyTag, so its name is compared instead.
template <>
Answer ValueOf(DataHolderKeyTag& holder, const Rule& rule) {
    const KeyTag* tag = holder.GetValue(static_cast<int>(rule.GetIndex()));
    return tag ? Answer(tag->GetName()) : Answer();
}

}  // namespace

void RegisterRuleWords() {
    using enum RawConditions::Where;
    RawConditions::AddQuestion<SpriteRenderer, ColorOf>("renderer_color");
    RawConditions::AddQuestion<SpriteRenderer, PictureOf>("renderer_spritename");
    RawConditions::AddQuestion<Transform, StartColorOf>("particles_color");
    RawConditions::AddQuestion<Rigidbody2D, WeightOf>("physics_weight");
    // The object's own body is asked first, and one above it only if it has none.
    RawConditions::AddQuestion<Rigidbody2D, SpeedOf>("physics_sideways", OrAbove);  // units a second
    RawConditions::AddPresence<Socket>("is_socket");
    // Unlike is_socket, this also holds when only an object below has the socket.
    RawConditions::AddPresence<Socket>("has_socket", OrBelow);
    RawConditions::AddQuestion<Socket, TagsOf>("socket_tag");
    RawConditions::AddQuestion<Socket, CountOf>("socket_count");
    RawConditions::AddQuestion<DataHolderKeyTag, ValueOf<DataHolderKeyTag>>("dataholder_keytag");
    RawConditions::AddQuestion<DataHolderString, ValueOf<DataHolderString>>("dataholder_string");
    RawConditions::AddQuestion<DataHolderBool, ValueOf<DataHolderBool>>("dataholder_bool");
    RawConditions::AddQuestion<DataHolderInt, ValueOf<DataHolderInt>>("dataholder_int");
    RawConditions::AddQuestion<DataHolderFloat, ValueOf<DataHolderFloat>>("dataholder_float");
    RawConditions::AddQuestion<DataHolderColor, ValueOf<DataHolderColor>>("dataholder_color");
}
