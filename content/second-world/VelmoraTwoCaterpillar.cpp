/*
 * Plays a song by letting body segments swing one after another. When the caterpillar's own action
 * has ended, the digits of the chosen song become a queue of segments, and the end of a segment's
 * way back starts the next one. An empty queue sends the caterpillar back. Apart from songs, a
 * finger that is held on one segment can slide on to another.
 */
#include "content/second-world/VelmoraTwoCaterpillar.h"

#include "framework/core/Clickable.h"
#include "framework/core/InputManager.h"
#include "framework/core/ManagerRunner.h"
#include "serializer/WithoutSavedForm.h"

void VelmoraTwoCaterpillar::Describe(Description<VelmoraTwoCaterpillar>& type) {
    using Self = VelmoraTwoCaterpillar;
    type.Extends<Component, WithoutSavedForm>()
        .SceneOnly("Songs", &Self::Songs)
        .SceneOnly("songIndex", &Self::songIndex)
        .SceneOnly("playStyle", &Self::playStyle)
        .SceneOnly("CaterpillarTransform", &Self::CaterpillarTransform)
        .SceneOnly("NoteTransforms", &Self::NoteTransforms);
}

void VelmoraTwoCaterpillar::OnFirstFrame() {
    CaterpillarTransform->module.OnExecuteEnd += {this, &VelmoraTwoCaterpillar::Action_StartSong};
    for (ActionTransform* note : NoteTransforms) {
        if (!note) continue;
        note->module.OnRevertEnd += {this, &VelmoraTwoCaterpillar::Action_NextNote};
        if (auto* key = note->GetComponent<Clickable>())
            key->onPointerHold += {this, &VelmoraTwoCaterpillar::FingerSlides};
    }
}

void VelmoraTwoCaterpillar::Action_StartSong() {
    // With five segments, "1360" queues the first and the third: '6' and '0' lie outside the array
    // and are skipped. Without a song the queue stays as it is, and Action_NextNote may end the
    // play at once.
    if (const Text* song = ChooseSong())
        for (const char digit : *song)
            if (const int note = digit - '1'; note >= 0 && note < static_cast<int>(NoteTransforms.size()))
                notes.push_back(NoteTransforms[note]);
    Action_NextNote();
}

const Text* VelmoraTwoCaterpillar::ChooseSong() {
    const int songs = static_cast<int>(Songs.size());
    int song = songIndex;
    if (playStyle == PlayStyle::playRandom) song = Random::Range(0, songs);
    // Three songs give 0, 1, 2, 0 and so on. The lower limit of 1 avoids a division by zero when
    // there are no songs; the range check below then returns null.
    if (playStyle == PlayStyle::playInOrder) song = orderCount++ % std::max(songs, 1);
    return song >= 0 && song < songs ? &Songs[song] : nullptr;
}

// The end of any segment's swing leads to it.
void VelmoraTwoCaterpillar::Action_NextNote() {
    // An empty entry would never report the end of a swing and the song would stop there, so the
    // loop passes over it. The count goes up before Execute, so the next call finds the next note.
    while (count < notes.size())
        if (ActionTransform* note = notes[count++]) return note->Execute();
    count = 0;
    notes.clear();
    CaterpillarTransform->Revert();
}

// From one segment to the next, as over the bars of a xylophone.
void VelmoraTwoCaterpillar::FingerSlides(const HoldInputData& finger) {
    IInput* touched = ManagerRunner::Find<InputManager>()->GetObjectAtPosition(finger.worldPosition);
    auto* key = dynamic_cast<Clickable*>(touched);
    // As long as the finger stays on the key it already holds, there is nothing to hand over.
    if (!key || touched == finger.target.Get()) return;
    const Ref<ActionTransform> note = key->GetComponent<ActionTransform>();
    // The array may have empty entries, and a key without an ActionTransform would match one of
    // them; hence the test of note first.
    if (note && std::ranges::find(NoteTransforms, note) != NoteTransforms.end())
        InputManager::HandOver(*this, finger.target, key, finger.worldPosition);
}
