namespace Zomvara;

/// <summary>The ward that nobody uses any more, except for a ghost.</summary>
public sealed class ZVAbandonedWard : ZVEnvironment
{
    /// <summary>The root's distance from the left edge of the unscrolled picture.</summary>
    public const float HomeX = 500;

    /// <summary>Things that the level select fades in. They are clear at first.</summary>
    public SheetSprite[] voidItems = [];
    public BeatFrames ghost = null!;

    /// <summary>She has been under the ghost's sheet.</summary>
    public BeatFrames pip = null!;
    public SheetSprite light = null!;
    public SheetSprite foreground = null!;
    public SpriteAnimator elevator = null!;
    public SpriteAnimator door = null!;

    public void SetDoorOpened(bool open, float speed) =>
        door.Play("AbandonedWard_Door_" + (open ? "Open" : "Close"), speed, restart: false);

    public void SetElevatorOpened(bool open, float speed) =>
        elevator.Play("AbandonedWard_Elevator_" + (open ? "Open" : "Close"), speed, restart: false);

    public void LiftSheet()
    {
        ghost.gameObject.SetActive(false);
        pip.gameObject.SetActive(true);
    }

    /// <summary>She has gone to the others.</summary>
    public void LeaveWindow() => pip.gameObject.SetActive(false);

    internal static void Register() =>
        Templates.Register(
            LevelBase.LevelAssetName<ZVAbandonedWard>(),
            static root =>
            {
                var place = new PlaceBuilder(root, HomeX);
                root.AddComponent<ZVAbandonedWard>(ward => ward.Furnish(place));
            }
        );

    private void Furnish(PlaceBuilder place)
    {
        place.Layer("AbandonedWard_Night");
        place.Layer("AbandonedWard_Background");
        place.Layer("AbandonedWard_Sheets");
        // It waits, blinks, taps the beat, and looks at whoever plays.
        ghost = place.Nodding("AbandonedWard_Ghost", perBeat: 1, frames: [0, 0, 0, 1, 0, 3, 2, 0]);
        pip = place.Nodding("AbandonedWard_Pip", perBeat: 1, frames: [0, 1, 0, 1, 0, 1, 2, 2]);
        pip.gameObject.SetActive(false);
        door = place.Clip("AbandonedWard_Door_Open");
        elevator = place.Clip("AbandonedWard_Elevator_Open");
        voidItems = [.. Enumerable.Range(0, 3).Select(i => place.Layer("AbandonedWard_VoidItem", frame: i))];
        foreach (var item in voidItems)
            item.color = Color.white.WithAlpha(0);
        light = place.Layer("AbandonedWard_Light");
        foreground = place.Front("AbandonedWard_Foreground");
        place.Ambience("sndAmbienceAbandoned", this);
    }
}
