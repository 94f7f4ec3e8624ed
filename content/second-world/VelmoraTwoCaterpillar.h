#pragma once
#include "framework/actions/TransformActions.h"

struct HoldInputData;

// Plays songs on its own body. Scenes tell what wakes it, and let each segment swing back by itself.
class VelmoraTwoCaterpillar : public Component {
public:
    enum class PlayStyle { playSpecific, playRandom, playInOrder };

    static constexpr TypeName Stored{"_Velmora 2", "Framework.Custom.VelmoraTwoCaterpillar"};
    static void Describe(Description<VelmoraTwoCaterpillar>& type);
    void OnFirstFrame() override;

    Array<Text> Songs;  // digits: 1 is the first segment
    int songIndex = 0;  // the one that is played in the specific style
    PlayStyle playStyle = PlayStyle::playInOrder;
    Ref<ActionTransform> CaterpillarTransform;  // as long as it plays
    Array<Ref<ActionTransform>> NoteTransforms;

private:
    void Action_StartSong();
    void Action_NextNote();
    const Text* ChooseSong();
    void FingerSlides(const HoldInputData& finger);

    std::vector<Ref<ActionTransform>> notes;  // of the present song
    std::size_t count = 0;                    // of those that were started
    int orderCount = 0;
};

template <>
inline constexpr auto EnumerationOf<VelmoraTwoCaterpillar::PlayStyle> =
    Enumeration({"_Velmora 2", "Framework.Custom.VelmoraTwoCaterpillar+PlayStyle"},
                {{"playSpecific", 0}, {"playRandom", 1}, {"playInOrder", 2}});
