#include "engine/events/Raise.h"

#include "engine/objects/Object.h"

// Events that raise each other end where they began to: the first raise of this one goes on with whoever else
// listens. If only the last ended, each listener on the way there would start all over.
void Raise::GiveUp() {
    const Raise* first = this;
    for (const Raise* raise = this; raise; raise = raise->outer)
        if (raise->event == event) first = raise;
    for (Raise* raise = this; raise != first; raise = raise->outer) raise->isOver = true;
    isOver = true;
    Log::Error("Its events raise each other without end", FindOwner());
}

void Raise::LogFailure() const {
    const Object* owner = FindOwner();
    Log::Error((owner ? owner->Describe() + ": " : "") + DescribeCaught(), listener);
}

// An event in a list has no place within its owner. Then it is whose method raised it.
const Object* Raise::FindOwner() const {
    const Object* owner = Objects::FindOwner(event);
    return owner || !outer ? owner : outer->listener;
}
