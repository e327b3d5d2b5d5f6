/*
 * Shows, hides, colours and assigns the players' hands, which a hand controller holds as a left
 * and a right arm. Calls find their controller through HandsOf, or through NamedHands where an
 * unknown number should fall back to the first room; ToggleHands and SummonHands use
 * handController0 directly. The calls that give a hand to a player or character end in
 * SetHandToChar, which sorts out the name. The colour calls walk over PaintedHands, and their
 * versions for all hands repeat the call for one room.
 */
namespace Zomvara;

// Calls for the players' hands. Rooms are 0 to 3; any other number means the hands above all rooms.
public partial class LevelBase
{
    /// <summary>
    /// Counts rooms 0 to 3 and the hands above them, which the loops reach as number 4.
    /// </summary>
    private const int HandControllers = 5;

    [LevelCall]
    public void ToggleHands(bool enableHand, bool instant)
    {
        var action = enableHand ? HandAction.Show : HandAction.Hide;
        var seconds = instant ? 0 : scrHandController.MoveTime;
        // With one player just the right arm moves. With two, the flag tells this arm that the
        // left one moves along.
        game.handController0.rightArm.Toggle(action, seconds, GC.twoPlayerMode);
        if (GC.twoPlayerMode)
            game.handController0.leftArm.Toggle(action, seconds, togglingBothHands: true);
    }

    [LevelCall]
    public void ShowHandsInRoom(int room, bool show, bool instant) => HandsOf(room).Show(show, instant);

    [LevelCall]
    public void SetHandToZir(int room, bool rightHand) => SetHandToChar(room, rightHand, nameof(Character.Zir));

    [LevelCall]
    public void SetHandToVuzuz(int room, bool rightHand) => SetHandToChar(room, rightHand, nameof(Character.Vuzuz));

    [LevelCall]
    public void SetHandToPolitician(int room, bool rightHand) => SetHandToChar(room, rightHand, nameof(Character.Politician));

    [LevelCall, ListedMethod]
    public void SetHandToP1(int room, bool rightHand) => SetHandToChar(room, rightHand, nameof(ZVPlayer.P1));

    [LevelCall, ListedMethod]
    public void SetHandToP2(int room, bool rightHand) => SetHandToChar(room, rightHand, nameof(ZVPlayer.P2));

    /// <summary>Gives the hand back to the player whose side it is on.</summary>
    [LevelCall, ListedMethod]
    public void SetHandToPlayer(int room, bool rightHand) =>
        SetHandToChar(
            room,
            rightHand,
            rightHand == (GC.twoPlayerMode && arePlayerInputsSwapped) ? nameof(ZVPlayer.P2) : nameof(ZVPlayer.P1)
        );

    [LevelCall]
    public void SetHandsBorderColor(int room, float r, float g, float b, float a, int outline)
    {
        // Any outline other than 0 switches it on.
        foreach (var sprite in PaintedHands(room))
            sprite.SetBorderColor(new Color(r, g, b, a), outline != 0);
    }

    [LevelCall]
    public void SetAllHandsBorderColor(float r, float g, float b, float a, int outline)
    {
        for (var room = 0; room < HandControllers; room++)
            SetHandsBorderColor(room, r, g, b, a, outline);
    }

    public void SetHandsAdditiveColor(int room, Color color)
    {
        foreach (var sprite in PaintedHands(room))
            sprite.SetAdditiveColor(color);
    }

    public void SetHandsOverlayColor(int room, Color color)
    {
        foreach (var sprite in PaintedHands(room))
            sprite.SetOverlayColor(color);
    }

    public void SetAllHandsAdditiveColor(Color color)
    {
        for (var room = 0; room < HandControllers; room++)
            SetHandsAdditiveColor(room, color);
    }

    public void SetAllHandsOverlayColor(Color color)
    {
        for (var room = 0; room < GC.RoomsCount; room++)
            SetHandsOverlayColor(room, color);
    }

    /// <summary>
    /// Despite the name the values are floats, and they go into Color unscaled.
    /// </summary>
    [LevelCall]
    public void TintHandsWithInts(int room, float r, float g, float b, float a) => SetHandsOverlayColor(room, new Color(r, g, b, a));

    /// <summary>
    /// Sets one flag on the controller, where false means that the right arm is not the computer's.
    /// SetHandsCPUCanUse sets a permission on both arms instead.
    /// </summary>
    [LevelCall]
    public void SetCPUHand(int roomIndex, bool rightHand) => HandsOf(roomIndex).rightArmIsCPU = rightHand;

    [LevelCall]
    public void SetHandsCPUCanUse(int roomIndex, bool rightHand, bool leftHand)
    {
        var hands = HandsOf(roomIndex);
        hands.rightArm.cpuCanUse = rightHand;
        hands.leftArm.cpuCanUse = leftHand;
    }

    [LevelCall]
    public void SetHandsPlayersCanUse(int roomIndex, bool rightHand, bool leftHand)
    {
        var hands = HandsOf(roomIndex);
        hands.rightArm.playerCanUse = rightHand;
        hands.leftArm.playerCanUse = leftHand;
    }

    [LevelCall]
    public void LimitCPUHandRoomTo(int roomIndex, bool rightHand, bool leftHand)
    {
        // The permission is taken away everywhere but in the named room. With room 2, right true
        // and left false, the right arm of room 2 is allowed and the other nine arms are refused.
        // A number outside 0 to 4 matches no round of the loop, so it refuses all ten.
        for (var room = 0; room < HandControllers; room++)
            SetHandsCPUCanUse(room, rightHand && room == roomIndex, leftHand && room == roomIndex);
    }

    /// <summary>
    /// Goes through NamedHands, so 7 or -1 hides the hands of room 0, while 4 still means those
    /// above all rooms.
    /// </summary>
    [LevelCall]
    public void HideHandsInstant(int roomIndex) => NamedHands(roomIndex).HideInstant();

    [LevelCall]
    public void ShowPlayerHand(int room, bool p1, bool isShort, bool instant) =>
        HandsOf(room).UpdateHandsPositions(scnGame.GetHandUpdateTypeForPlayer(p1, isShort), instant ? 0 : 1, shakeOnSettle: false);

    /// <summary>
    /// Chooses the hand by its side. ShowPlayerHand chooses it by player and leaves the side to
    /// GetHandUpdateTypeForPlayer.
    /// </summary>
    [LevelCall]
    public void ShowShortHand(int room, bool rightHand) =>
        HandsOf(room)
            .UpdateHandsPositions(rightHand ? HandUpdateType.RightHandShort : HandUpdateType.LeftHandShort, 1, shakeOnSettle: false);

    [LevelCall]
    public void AlignHandsWithRoom(int room, bool enable) => HandsOf(room).ToggleAlignWithRoomComp(enable);

    [LevelCall]
    public void SummonHands()
    {
        game.handController0.SlideIn();
        if (levelType == LevelType.Tutorial && GC.twoPlayerMode)
            game.statusText.SetStatusText(ZVString.Get("status.onlyPlayerOne"), narrate: true);
    }

    /// <summary>Where there is only one bed for two players, the second one rests and shouldn't look for another.</summary>
    protected static void TellWhoPlays(string words)
    {
        if (!GC.twoPlayerMode)
            return;
        // Hides just the arms that Targets gives for the second player, on the controller above
        // all rooms. Those of the first player stay for the lesson.
        foreach (var arm in game.handControllerOnTop.Targets(Hand.p2))
            arm.Toggle(HandAction.Hide, scrHandController.MoveTime);
        // Lower, it would cover the button.
        game.statusText.showYPos = LEDSign.LessonY;
        game.statusText.SetStatusText(words, narrate: true);
    }

    /// <summary>Gives the hand to a player ("P1", "P2"), or to a character for whom the computer presses.</summary>
    internal void SetHandToChar(int room, bool rightHand, string charName)
    {
        var hands = NamedHands(room);
        var arm = rightHand ? hands.rightArm : hands.leftArm;
        // Player names are tried first. "P2" sets the player and the character Player. "Zir" is no
        // ZVPlayer, so it is read as a Character, with None as the fallback, and arm.player keeps
        // the value it had.
        if (Enum.TryParse<ZVPlayer>(charName, out var player))
        {
            arm.player = player;
            arm.SetToCharacter(Character.Player);
        }
        else
            arm.SetToCharacter(ZVUtils.ParseEnum(charName, Character.None));
    }

    /// <summary>
    /// Passes the number on unchecked, so the controller lookup decides what an unknown room means.
    /// </summary>
    private static scrHandController HandsOf(int room) => game.GetHandControllerFromInt(room);

    /// <summary>The hands of a room. Unlike in other calls, an unknown number means the first room.</summary>
    protected static scrHandController NamedHands(int room) => HandsOf(room is > 0 and < HandControllers ? room : 0);

    /// <summary>
    /// Yields the sprites of the left arm, then those of the right, while the caller loops. Sprites
    /// in dontOutline are left out for border, additive and overlay colours alike.
    /// </summary>
    private static IEnumerable<Entity> PaintedHands(int room)
    {
        var hands = HandsOf(room);
        foreach (var arm in (ZVArm[])[hands.leftArm, hands.rightArm])
        foreach (var sprite in arm.allSprites)
            if (!arm.dontOutline.Contains(sprite))
                yield return sprite;
    }
}
