#pragma once
#include "engine/time/Routine.h"
#include "framework/core/Clickable.h"

// A constellation. The child joins its stars, from tap to tap or with a finger that draws a line through
// them. Each tapped star is joined to the one before. Lines between neighbours are golden. A tap on a line
// takes it away.
class VelmoraSecondStarDrawerv2 : public Component {
public:
    struct NeighbourStars {
        static constexpr TypeName Stored{"_Velmora 2",
                                         "Framework.Custom.VelmoraSecondStarDrawerv2+NeighbourStars"};
        static void Describe(Description<NeighbourStars>& type);
        static void FromShort(WrittenValue& written);  // the star's name

        Ref<Clickable> neighbourStar;
        bool hasBeenConnected = false;
    };
    struct Nodes {
        static constexpr TypeName Stored{"_Velmora 2", "Framework.Custom.VelmoraSecondStarDrawerv2+Nodes"};
        static void Describe(Description<Nodes>& type);

        Ref<Clickable> selfClickable;
        List<NeighbourStars> neighbourStars;  // each names the other

        Ref<Clickable> line;      // that a finger draws from here
        bool wasTapped = false;   // it pulses, and waits for the other end of a line
        bool wasReached = false;  // by a line just now
        RoutineHandle pulse;
        Vector3 defaultScale;
    };
    struct AnimationNodes {
        static constexpr TypeName Stored{"_Velmora 2",
                                         "Framework.Custom.VelmoraSecondStarDrawerv2+AnimationNodes"};
        static void Describe(Description<AnimationNodes>& type);

        Ref<Clickable> selfClickable;
        List<Ref<Clickable>> otherClickables;
    };

    static constexpr TypeName Stored{"_Velmora 2", "Framework.Custom.VelmoraSecondStarDrawerv2"};
    static void Describe(Description<VelmoraSecondStarDrawerv2>& type);
    void OnFirstFrame() override;

    void DrawConstelation();  // shows how it goes, and takes all away again
    void ResetConstelation();
    void ClearAllLines();
    bool CheckIfConstIsDone() const;  // all neighbours are joined

    int linesNeeded = 0;
    Ref<GameObject> line;  // a template, one unit long
    List<Nodes> nodes;
    List<AnimationNodes> animations;  // the lines in their order
    FrameworkEvent<> finished;        // the last neighbours were joined
    Event<> seenEnough;               // at a touch a while after that, or later by itself

private:
    struct LinePoints {
        Ref<Clickable> lineClickable;
        Nodes *leftNode, *rightNode = nullptr;  // it has a right end only between neighbours
        bool counts = true;
    };

    void InputManager_pointerBackground(Vector2 finger, int pointerID, int pointerIndex);
    void SelfClickable_onPointerDown(const DownInputData& press);
    void SelfClickable_onPointerHold(const HoldInputData& hold);
    void SelfClickable_onPointerUp(const UpInputData& release);
    void SelfClickable_onPointerTap(const UpInputData& tap);
    void LineInst_onPointerTap(const UpInputData& tap);

    Nodes* GetNodeByClickable(const Ref<IInput>& star);
    Nodes* ClosestStar(const Nodes& held, Vector2 to);
    Transform& MakeLine(const Clickable& from) const;
    LinePoints& AddLine(Nodes& from);
    bool Join(LinePoints& drawn, Nodes& end);
    LinePoints* GetLinePointsByClickable(const Ref<IInput>& drawn);
    void RemoveLine(LinePoints& drawn);
    bool IsAdmired() const;  // it is finished, and was so for a while
    void MakeWay();
    void TellIfDone(const char* message) const;
    static void SetPointsConnected(Nodes& one, Nodes& other, bool areConnected);
    void Select(Nodes& star);
    static void Deselect(Nodes& star);
    Routine ShakeEffect(Ref<Transform> star, Vector3 beginScale);
    Routine DrawingConstelation();

    std::vector<LinePoints> heldTempLines;
    RoutineHandle demonstration;
    double admired = 0;  // when the child may have seen enough of what it finished
};
